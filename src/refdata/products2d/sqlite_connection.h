#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace ostrel {

// Reads an SQLite file. Statements get what callers supply as values only, never as part of their text.
//
//     connection.Query<FullVariant>("SELECT SKU AS variantSKU FROM Variant WHERE FamilyFID = ?1", {family});
//
// A column fills the field of the record that has its name; NULL leaves the field as it is.
class SQLiteConnection {
public:
    using Values = std::vector<std::string>;

    explicit SQLiteConnection(const std::string& path);  // throws std::runtime_error, as all of it does
    ~SQLiteConnection();
    SQLiteConnection(const SQLiteConnection&) = delete;
    SQLiteConnection& operator=(const SQLiteConnection&) = delete;

    template <class Record>
    std::vector<Record> Query(const std::string& statement, const Values& values = {}) {
        Fields fields;
        Record sample;
        fields.record = reinterpret_cast<const char*>(&sample);
        Record::VisitFields(fields, sample);
        std::vector<Record> records;
        Run(statement, values, fields, [&records] { return reinterpret_cast<char*>(&records.emplace_back()); });
        return records;
    }
    int Number(const std::string& statement, const Values& values = {});  // the first one of the first row

private:
    // Where the fields of a record lie.
    struct Fields {
        struct Field {
            std::string_view name;
            ptrdiff_t offset;
            bool isText;
        };
        const char* record = nullptr;
        std::vector<Field> all;
        void operator()(const char* name, std::string& field) { Add(name, &field, true); }
        void operator()(const char* name, int& field) { Add(name, &field, false); }
        void Add(const char* name, void* field, bool isText) {
            all.push_back({name, reinterpret_cast<const char*>(field) - record, isText});
        }
    };
    void Run(const std::string& statement, const Values& values, const Fields& fields,
             const std::function<char*()>& addRecord);
    sqlite3_stmt* Prepare(const std::string& statement, const Values& values);
    [[noreturn]] void Fail() const;

    struct Handles;
    std::unique_ptr<Handles> m_handles;
};

}  // namespace ostrel
