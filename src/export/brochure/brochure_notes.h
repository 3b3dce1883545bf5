#pragma once
#include <map>
#include <set>
#include <string>

#include "export/services.h"

namespace ostrel {

// The note that a brochure carries. That of a single save is stored with it, unless others are checking the save. That
// of several starts out as all their notes together, and is remembered for just those saves until the program ends.
class BrochureNotes {
public:
    static bool IsOneSave(const IBrochurePanel::Request& contents);
    static bool IsStoredWithSave(const IBrochurePanel::Request& contents);
    std::string Get(const IBrochurePanel::Request& contents) const;
    void Set(const IBrochurePanel::Request& contents, const std::string& text);

private:
    std::map<std::set<std::string>, std::string> m_notes;
};

}  // namespace ostrel
