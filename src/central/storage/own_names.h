#pragma once
#include <string_view>

// What the storage itself puts beside saves and their files. IDs and file names come from other people: one that is
// taken here would be deleted by a load, or replace a record.
namespace ostrel::own_names {

inline constexpr std::string_view replacedEnding = ".replaced";    // the old content of a folder that is being replaced
inline constexpr std::string_view surplusEnding = ".surplus";      // an unfinished copy, or what is being deleted
inline constexpr std::string_view recordEnding = ".json";          // after the ID
inline constexpr std::string_view unreadableMark = ".unreadable";  // after the name of a record: an older one

inline constexpr const char* kits = "Kits";
inline constexpr const char* customBundles = "CustomBundles";
inline constexpr const char* setups = "Setups";
inline constexpr const char* temporary = "TEMP";

// Whether a folder, and the record in it, can be named after this ID.
bool IsUsableID(std::string_view id);
// Whether a save with this ID can have a file of this name.
bool IsUsableFile(std::string_view fileName, std::string_view id);

}  // namespace ostrel::own_names
