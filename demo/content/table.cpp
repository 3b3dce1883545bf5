#include "demo/content/table.h"

#include <stdexcept>

#include "demo/content/work.h"

namespace ostrel::content {
namespace {

std::vector<std::string> Cells(const std::string& line) {
    std::vector<std::string> cells(1);
    bool quoted = false;
    for (char c : line) {
        if (c == '"')
            quoted = !quoted;
        else if (c == ',' && !quoted)
            cells.emplace_back();
        else
            cells.back() += c;
    }
    return cells;
}

}  // namespace

Table::Table(const std::filesystem::path& file) : m_name(file.string()) {
    for (const std::string& line : Pieces(ReadText(file), '\n')) {
        if (line.empty()) continue;
        std::vector<std::string> cells = Cells(line);
        if (m_columns.empty())
            m_columns = cells;
        else if (cells.size() == m_columns.size())
            m_rows.push_back(cells);
        else
            throw std::runtime_error(m_name + ": a row has " + std::to_string(cells.size()) + " cells: " + line);
    }
}

size_t Table::Column(const std::string& name) const {
    for (size_t i = 0; i < m_columns.size(); ++i)
        if (m_columns[i] == name) return i;
    throw std::runtime_error(m_name + " has no column " + name);
}

const std::string& Table::At(size_t row, const std::string& column) const {
    return m_rows[row][Column(column)];
}

size_t Table::Find(const std::string& column, const std::string& value) const {
    size_t index = Column(column);
    for (size_t row = 0; row < m_rows.size(); ++row)
        if (m_rows[row][index] == value) return row;
    throw std::runtime_error(m_name + " has no " + column + " " + value);
}

}  // namespace ostrel::content
