// ostrel-fuzz FOLDER… [options of libFuzzer]: FUZZ_READER names the reader. `tests/fuzz/run` builds and starts it.
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/headless.h"
#include "tests/fuzz/readers.h"

namespace {

const ostrel::ForeignReader* reader = nullptr;

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    const char* wanted = std::getenv("FUZZ_READER");
    for (const auto& each : ostrel::ForeignReaders())
        if (wanted && std::strcmp(each.name, wanted) == 0) reader = &each;
    if (!reader) {
        for (const auto& each : ostrel::ForeignReaders()) std::puts(each.name);
        std::exit(wanted != nullptr);
    }
    static engine::Headless machine;
    if (const char* folder = std::getenv("FUZZ_EXAMPLES")) {
        int number = 0;
        for (const std::string& example : reader->examples())
            if (!engine::WriteFileAtomically(engine::JoinPath(folder, std::to_string(number++)), example)) std::exit(1);
    }
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    reader->read({reinterpret_cast<const char*>(bytes), size});
    engine::LogBook::Shared().Clear();
    return 0;
}
