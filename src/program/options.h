#pragma once
#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <vector>

namespace ostrel {

// What the program and the driver take on their command line.
struct Options {
    std::string dataFolder;    // empty: the user's own
    std::string url;           // of the content server; empty: what the environment or the build says
    std::string analyticsURL;  // of the service that takes usage events; from the environment; empty: as the build says
    std::string guideURL;      // of the guide to kits; likewise
    glm::ivec2 size{1280, 800};
    bool isSizeGiven = false;
    std::string language;  // empty: as the user chose, else as the device
    std::optional<uint64_t> seed;
    std::string failurePicture;     // the driver leaves one there when a command fails
    bool wantsTools = false;        // the driver is to drive ostrel-tools
    bool wantsHelp = false;         // it has been printed
    std::vector<std::string> rest;  // not an option: the driver's command file

    // Nothing, after saying why on the terminal, when the line cannot be understood.
    static std::optional<Options> Read(int count, char** words);
};

}  // namespace ostrel
