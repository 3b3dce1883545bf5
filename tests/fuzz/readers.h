#pragma once
#include <string>
#include <string_view>
#include <vector>

// Everything that reads other people's bytes, for tests/fuzz/run and for the replay in readers_test.cpp.
namespace ostrel {

struct ForeignReader {
    const char* name;
    void (*read)(std::string_view bytes);  // whatever the bytes: no crash, and no end of the program
    std::vector<std::string> (*examples)();
};

const std::vector<ForeignReader>& ForeignReaders();

}  // namespace ostrel
