#pragma once
#include <memory>
#include <span>
#include <string>

#include "engine/gfx/picture.h"
#include "engine/platform/process.h"

namespace engine {

struct VideoFormat {
    int width = 1920;
    int height = 1080;
    int framesPerSecond = 25;
    int bitsPerSecond = 12'000'000;
    int secondsBetweenKeyFrames = 3;
};

// Turns pictures into an MP4 file, in a process of its own. The film runs on simulated time: whoever makes it waits
// while the writer is not ready.
class VideoWriter {
public:
    // `sound` is that of the whole film, as Speakers take it; without any the film has no sound track.
    VideoWriter(std::string path, const VideoFormat& format = {}, std::span<const float> sound = {});
    ~VideoWriter();
    static void DeleteUnfinished(const std::string& path);  // what a program that was killed left of that film

    bool IsReady() const;  // for another frame; stays true after a failure, so that nobody waits for ever
    void Add(const Picture& frame);
    void Finish();

    bool IsDone() const;
    // Once it is done: where the film is, or empty after a failure.
    std::string TakePath();

private:
    std::string m_path, m_unfinishedPath;
    VideoFormat m_format;
    std::string m_problem;
    bool m_isEmpty = true;
    std::unique_ptr<Process> m_process;
};

}  // namespace engine
