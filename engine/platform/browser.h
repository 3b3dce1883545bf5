#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Opens web pages and folders outside the program. Addresses come from services and saves: only http, https and
// folders that exist get through.
class Browser {
public:
    virtual ~Browser() = default;
    bool Open(const std::string& target);  // false, and a line in the log, when it is refused or fails
    static bool IsAllowed(std::string_view target);
    // A picture, film, PDF or ZIP that the program has made; nothing that could run.
    bool OpenFile(const std::string& path);

private:
    virtual bool Launch(const std::string& target) = 0;
};

class DesktopBrowser : public Browser {
    bool Launch(const std::string& target) override;
};

// For tests and the driver.
class RecordingBrowser : public Browser {
public:
    std::vector<std::string> opened;

private:
    bool Launch(const std::string& target) override {
        opened.push_back(target);
        return true;
    }
};

}  // namespace engine
