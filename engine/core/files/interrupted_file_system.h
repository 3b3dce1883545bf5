#pragma once
#include "engine/core/files/file_system.h"

namespace engine {

// For tests that cut an operation at every step: the k-th change fails, or the power goes at the k-th change.
//
//     for (int step = 1;; ++step) {
//         InterruptedFileSystem disk(step, Interruption::Stop);
//         …operation…
//         if (!disk.Happened()) break;
//         …the data must be the old or the new…
//     }
enum class Interruption {
    Fail,  // this one change fails, half done where that is possible; later ones work
    Stop,  // nothing from this change on reaches the disk
};

class InterruptedFileSystem : public FileSystem {
public:
    InterruptedFileSystem(int step, Interruption kind);  // takes the place of the real one while it lives
    ~InterruptedFileSystem() override;
    bool Happened() const { return m_count >= m_step; }

    FileResult Write(const std::string& path, std::string_view bytes) override;
    FileResult Copy(const std::string& from, const std::string& to) override;
    FileResult Flush(const std::string& path) override;
    FileResult Rename(const std::string& from, const std::string& to) override;
    FileResult MakeFolder(const std::string& path) override;
    FileResult Remove(const std::string& path) override;

private:
    enum class Turn { Works, Breaks, Gone };
    Turn Next();
    int m_step;
    Interruption m_kind;
    int m_count = 0;
};

}  // namespace engine
