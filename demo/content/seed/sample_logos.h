#pragma once
#include <filesystem>

namespace ostrel::content {

// Files to import by hand, of the kinds that customers bring. The logo library knows none of them.
void WriteSampleLogos(const std::filesystem::path& folder);

}  // namespace ostrel::content
