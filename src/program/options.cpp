#include "program/options.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel {

namespace {
constexpr const char* kHelp = R"(Options:
  --data DIR        where saves, preferences and the log are kept (default: ~/.local/share/ostrel)
  --url URL         the content server (default: $OSTREL_URL, else the one of this delivery)
  --size WxH        of the window, in pixels (default: most of the display; the driver: 1280x800)
  --language en|it  in place of the device's language
  --seed N          repeats the chance of a run
  --failure FILE    the driver leaves a picture there when a command fails
  --tools           the driver drives ostrel-tools
  --help            prints this
)";
}  // namespace

std::optional<Options> Options::Read(int count, char** words) {
    Options options;
    if (const char* url = std::getenv("OSTREL_URL")) options.url = url;
    if (const char* url = std::getenv("OSTREL_ANALYTICS_URL")) options.analyticsURL = url;
    if (const char* url = std::getenv("OSTREL_GUIDE_URL")) options.guideURL = url;
    const auto complain = [](const std::string& what) {
        std::fprintf(stderr, "%s\n%s", what.c_str(), kHelp);
        return std::nullopt;
    };
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (!word.starts_with("--")) {
            options.rest.push_back(word);
            continue;
        }
        if (word == "--help") {
            std::fputs(kHelp, stdout);
            return Options{.wantsHelp = true};
        }
        if (word == "--tools") {
            options.wantsTools = true;
            continue;
        }
        if (i + 1 == count) return complain(word + " needs a value.");
        const std::string value = words[++i];
        if (word == "--data") {
            // Absolute: other programs open files that lie there.
            if (!value.empty()) options.dataFolder = std::filesystem::absolute(value).string();
        } else if (word == "--url") {
            options.url = value;
        } else if (word == "--failure") {
            options.failurePicture = value;
        } else if (word == "--language" && (value == "en" || value == "it")) {
            options.language = value;
        } else if (word == "--size") {
            const auto sides = engine::Split(value, "x");
            options.size = {engine::IntOrZero(sides[0]), sides.size() == 2 ? engine::IntOrZero(sides[1]) : 0};
            options.isSizeGiven = true;
            if (options.size.x < 1 || options.size.y < 1) return complain("--size is written as 1920x1080.");
        } else if (word == "--seed" && engine::ParseLong(value)) {
            options.seed = static_cast<uint64_t>(*engine::ParseLong(value));
        } else {
            return complain(word + " " + value + " is not understood.");
        }
    }
    return options;
}

}  // namespace ostrel
