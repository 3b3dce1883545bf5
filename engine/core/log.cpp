#include "engine/core/log.h"

#include <cstdio>

namespace engine {
namespace {

constexpr size_t keptLines = 10'000;
constexpr size_t shortestSecret = 4;  // masking "1" would make the log unreadable
constexpr const char* levelNames[] = {"", "[warning] ", "[error] ", "[exception] "};

}  // namespace

void Log(std::string_view text) {
    LogBook::Shared().Write(LogLevel::Info, text);
}
void LogWarning(std::string_view text) {
    LogBook::Shared().Write(LogLevel::Warning, text);
}
void LogError(std::string_view text) {
    LogBook::Shared().Write(LogLevel::Error, text);
}
void LogException(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& known) {
        LogException(known.what());
    } catch (...) {
        LogException("A failure of unknown kind.");
    }
}

void LogException(std::string_view text) {
    LogBook::Shared().Write(LogLevel::Exception, text);
}

LogBook& LogBook::Shared() {
    static LogBook* book = new LogBook;  // outlives everything that may still write at exit
    return *book;
}

void LogBook::Write(LogLevel level, std::string_view text) {
    {
        std::lock_guard lock(m_mutex);
        LogLine line{level, Mask(text)};
        if (m_file) {
            fprintf(m_file.get(), "%s%s\n", levelNames[static_cast<int>(level)], line.text.c_str());
            fflush(m_file.get());
        }
        m_lines.push_back(line);
        if (m_lines.size() > keptLines) m_lines.pop_front();
        bool fromListener = m_delivering && std::this_thread::get_id() == m_owner;
        if (!fromListener && !m_listeners.empty()) m_undelivered.push_back(std::move(line));
    }
    Deliver();
}

void LogBook::Deliver() {
    std::unique_lock lock(m_mutex);
    if (m_delivering || m_undelivered.empty() || std::this_thread::get_id() != m_owner) return;
    m_delivering = true;
    auto lines = std::exchange(m_undelivered, {});
    auto listeners = m_listeners;
    for (const LogLine& line : lines) {
        for (auto& [id, listener] : listeners) {
            // An earlier one may have removed it.
            if (std::none_of(m_listeners.begin(), m_listeners.end(), [&](auto& entry) { return entry.first == id; }))
                continue;
            lock.unlock();
            try {
                listener(line);
            } catch (const std::exception& failure) {
                Write(LogLevel::Exception, failure.what());
            }
            lock.lock();
        }
    }
    m_delivering = false;
}

std::vector<LogLine> LogBook::Lines() const {
    std::lock_guard lock(m_mutex);
    return {m_lines.begin(), m_lines.end()};
}

bool LogBook::Has(LogLevel level, std::string_view part) const {
    std::lock_guard lock(m_mutex);
    return std::any_of(m_lines.begin(), m_lines.end(), [&](const LogLine& line) {
        return line.level == level && line.text.find(part) != std::string::npos;
    });
}

void LogBook::Clear() {
    std::lock_guard lock(m_mutex);
    m_lines.clear();
}

int LogBook::AddListener(Listener listener) {
    std::lock_guard lock(m_mutex);
    m_listeners.emplace_back(m_nextListener, std::move(listener));
    return m_nextListener++;
}

void LogBook::RemoveListener(int id) {
    std::lock_guard lock(m_mutex);
    std::erase_if(m_listeners, [&](const auto& entry) { return entry.first == id; });
}

void LogBook::AddSecret(const std::string& secret) {
    std::lock_guard lock(m_mutex);
    if (secret.size() < shortestSecret || std::count(m_secrets.begin(), m_secrets.end(), secret)) return;
    m_secrets.push_back(secret);
    // A secret that holds another one must go first, or its rest would stay readable.
    std::stable_sort(m_secrets.begin(), m_secrets.end(),
                     [](const std::string& a, const std::string& b) { return a.size() > b.size(); });
}

void LogBook::OpenFile(const std::string& path) {
    FILE* file = path.empty() ? nullptr : fopen(path.c_str(), "we");
    if (!path.empty() && !file) Write(LogLevel::Warning, "The log file cannot be written: " + path);
    std::lock_guard lock(m_mutex);
    m_file.reset();
    if (file) m_file.reset(file, fclose);
}

std::string LogBook::Mask(std::string_view text) const {
    std::string masked(text);
    for (const std::string& secret : m_secrets) {
        for (size_t at = 0; (at = masked.find(secret, at)) != std::string::npos; at += 3)
            masked.replace(at, secret.size(), "***");
    }
    return masked;
}

}  // namespace engine
