#pragma once
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace engine {

enum class LogLevel { Info, Warning, Error, Exception };

struct LogLine {
    LogLevel level = LogLevel::Info;
    std::string text;  // with its colour tags
};

void Log(std::string_view text);
void LogWarning(std::string_view text);
void LogError(std::string_view text);
void LogException(std::string_view text);
void LogException(const std::exception_ptr& failure);

// Where log lines go: a list, a file, and whoever listens. Any thread may write.
class LogBook {
public:
    using Listener = std::function<void(const LogLine&)>;
    static LogBook& Shared();

    void Write(LogLevel level, std::string_view text);
    std::vector<LogLine> Lines() const;  // the latest 10 000
    bool Has(LogLevel level, std::string_view part) const;
    void Clear();

    // Listeners are called on the thread that made the book; lines of other threads reach them with the next line or
    // Deliver(). What a listener writes itself is kept, but not delivered.
    int AddListener(Listener listener);
    void RemoveListener(int id);
    void Deliver();

    // A last line of defence: a registered password or token never reaches list, file or listeners.
    void AddSecret(const std::string& secret);

    void OpenFile(const std::string& path);  // starts anew; an empty path closes

private:
    std::string Mask(std::string_view text) const;

    mutable std::mutex m_mutex;
    std::thread::id m_owner = std::this_thread::get_id();
    std::deque<LogLine> m_lines;
    std::vector<LogLine> m_undelivered;
    std::vector<std::pair<int, Listener>> m_listeners;
    std::vector<std::string> m_secrets;
    std::shared_ptr<FILE> m_file;
    int m_nextListener = 1;
    bool m_delivering = false;
};

}  // namespace engine
