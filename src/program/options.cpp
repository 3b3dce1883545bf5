#include "program/options.h"

#include <cstdio>
#include <cstdlib>

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel {

std::optional<Options> Options::Read(int count, char** words) {
    Options options;
    if (const char* url = std::getenv("OSTREL_URL")) options.url = url;
    const auto complain = [](const std::string& what) {
        std::fprintf(stderr, "%s\nOptions: --data DIR  --url URL  --size WxH  --language en|it  --seed N\n",
                     what.c_str());
        return std::nullopt;
    };
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (!word.starts_with("--")) {
            options.rest.push_back(word);
            continue;
        }
        if (i + 1 == count) return complain(word + " needs a value.");
        const std::string value = words[++i];
        if (word == "--data") {
            options.dataFolder = value;
        } else if (word == "--url") {
            options.url = value;
        } else if (word == "--failure") {
            options.failurePicture = value;
        } else if (word == "--language" && (value == "en" || value == "it")) {
            options.language = value;
        } else if (word == "--size") {
            const auto sides = engine::Split(value, "x");
            options.size = {engine::IntOrZero(sides[0]), sides.size() == 2 ? engine::IntOrZero(sides[1]) : 0};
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
