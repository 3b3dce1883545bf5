#pragma once
// What the header of a record needs: its field list, and the operations that the list drives.
//
//     struct Team : Save {
//         std::string name;
//         int syncVersion = 0;
//         std::vector<std::shared_ptr<Player>> players;
//         JSON_FIELDS_WITH_BASE(Save, name, (syncVersion, "__v"), players)
//     };
//
// A field in brackets is stored under the name beside it. Fields that the list leaves out are not stored.
// A record may have `void BeforeWrite() const` and `void AfterRead()`.
//
// Small records: include json.h where they are read or written. Large ones: include only this header, and write
// JSON_INSTANTIATE(Team) in team.cpp, which includes json.h; so the reader is compiled once.
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/records/for_each.h"

namespace engine::json {

// Compact text with every stored field in declared order. It is the same on every device: digests are made of it.
template <class T>
std::string Write(const T& record);

// The record, or nothing when the text is malformed; `error` then says why.
template <class T>
std::optional<T> Read(std::string_view text, std::string* error = nullptr);
template <class T>
std::shared_ptr<T> ReadShared(std::string_view text, std::string* error = nullptr);

// Changes only the fields that the text has. Malformed text changes nothing and gives false.
template <class T>
bool Overwrite(T& record, std::string_view text, std::string* error = nullptr);

// The stored fields alone, nested records included: what writing and reading back would give.
template <class T>
T Copy(const T& record);
template <class T>
std::shared_ptr<T> CopyShared(const T& record);

// Whether both would be written as the same text.
template <class T>
bool Equal(const T& a, const T& b);

}  // namespace engine::json

// The list serves one record or several side by side.
#define JSON_FIELDS(...)                                          \
    template <class Visitor, class... Records>                    \
    static void VisitFields(Visitor& visitor, Records&... self) { \
        ENGINE_FOR_EACH(ENGINE_JSON_FIELD, __VA_ARGS__)           \
    }
#define JSON_FIELDS_WITH_BASE(Base, ...)                          \
    template <class Visitor, class... Records>                    \
    static void VisitFields(Visitor& visitor, Records&... self) { \
        Base::VisitFields(visitor, self...);                      \
        ENGINE_FOR_EACH(ENGINE_JSON_FIELD, __VA_ARGS__)           \
    }

// `name` or `(member, "stored name")`.
#define ENGINE_JSON_FIELD(field) \
    ENGINE_JSON_PICK(ENGINE_JSON_BRACKETS field, ENGINE_JSON_RENAMED, ENGINE_JSON_PLAIN)(field)
#define ENGINE_JSON_BRACKETS(...) ~, ~
#define ENGINE_JSON_PICK(...) ENGINE_JSON_THIRD(__VA_ARGS__, ~)
#define ENGINE_JSON_THIRD(a, b, third, ...) third
#define ENGINE_JSON_PLAIN(member) visitor(#member, self.member...);
#define ENGINE_JSON_RENAMED(field) ENGINE_JSON_NAMED field
#define ENGINE_JSON_NAMED(member, name) visitor(name, self.member...);
