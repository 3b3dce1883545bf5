#include "savedata/base/file_name_comparison.h"

#include <algorithm>

#include "engine/core/files/files.h"
#include "engine/core/text/dates.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

std::vector<std::string> PartsWithoutDate(std::string_view stem) {
    std::vector<std::string> parts = engine::Split(stem, "_");
    const std::string& last = parts.back();
    const bool isDate = last.size() == 14 && std::ranges::all_of(last, [](char c) { return c >= '0' && c <= '9'; }) &&
                        engine::ParseDateExact(last, "yyyyMMddHHmmss");
    if (isDate) parts.pop_back();
    return parts;
}

bool AreEqualParts(const std::string& a, const std::string& b) {
    const auto isMarker = [](const std::string& part) { return part == "isgeneratedtext" || part == "gtxt"; };
    return a == b || (isMarker(a) && isMarker(b));
}

}  // namespace

bool AreFileNamesEqualIgnoreAdditionalInformations(std::string_view filename1, std::string_view filename2) {
    if (filename1 == filename2) return true;
    return std::ranges::equal(PartsWithoutDate(filename1.substr(0, filename1.rfind('.'))),
                              PartsWithoutDate(filename2.substr(0, filename2.rfind('.'))), AreEqualParts);
}

std::string RemoveDateFromFilename(const std::string& filename) {
    return engine::Join(PartsWithoutDate(engine::FileStem(filename)), "_") + engine::FileExtension(filename);
}

}  // namespace ostrel
