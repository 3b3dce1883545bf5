#pragma once
#include <string>
#include <unordered_set>
#include <vector>

namespace ostrel {

// Collects names, each once, in the order in which they first come: a save may have thousands.
class UniqueNames {
public:
    void Add(std::string name) {
        if (m_known.insert(name).second) m_names.push_back(std::move(name));
    }
    void Add(std::vector<std::string> names) {
        for (std::string& name : names) Add(std::move(name));
    }
    std::vector<std::string> Take() { return std::move(m_names); }

private:
    std::vector<std::string> m_names;
    std::unordered_set<std::string> m_known;
};

}  // namespace ostrel
