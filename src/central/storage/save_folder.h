#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

namespace engine {
struct FileResult;
}

namespace ostrel {

// The service takes no larger file. A save with one could never be sent.
inline constexpr int64_t kMostBytesOfFile = 60 << 20;

// Whether it worked. A failure goes to the log and to the user.
bool IsOnDisk(const engine::FileResult& result, const std::string& path);

// The files of one save. Names come from records and services: what is no plain name is refused with an error.
class SaveFolder {
public:
    explicit SaveFolder(std::string path) : m_path(std::move(path)) {}  // empty: everything is refused

    std::string PathTo(const std::string& fileName) const;  // empty when refused
    bool Has(const std::string& fileName) const;
    std::optional<std::string> Read(const std::string& fileName) const;

    enum class IfExists { Replace, Keep };
    bool Write(const std::string& fileName, const std::string& bytes, IfExists ifExists) const;
    bool CopyFrom(const std::string& source, const std::string& fileName) const;  // an existing file stays
    void Delete(const std::string& fileName) const;
    void DeletePictures(const std::function<bool(const std::string&)>& isUnused) const;  // PNG files

private:
    std::string m_path;
};

}  // namespace ostrel
