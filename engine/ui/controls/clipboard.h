#pragma once
#include <memory>
#include <string>

namespace engine {

// What copy and paste go through. In memory, until the window brings the system's.
class Clipboard {
public:
    virtual ~Clipboard() = default;
    virtual std::string Text() const { return m_text; }
    virtual void SetText(std::string text) { m_text = std::move(text); }

    static Clipboard& Current();
    static void Replace(std::unique_ptr<Clipboard> clipboard);  // null: one in memory

private:
    std::string m_text;
};

}  // namespace engine
