#pragma once
#include <glm/vec2.hpp>
#include <vector>

struct SDL_Window;

namespace engine {

class Interface;

// The monitors of the machine. The first has the program's window; others show nothing until they are activated.
class Displays {
public:
    virtual ~Displays() = default;
    virtual int Count() const = 0;
    virtual glm::ivec2 NativeSize(int display) const = 0;
    virtual bool IsActive(int display) const = 0;
    virtual void Activate(int display) = 0;  // over all of it, at its native size
};

class DesktopDisplays : public Displays {
public:
    ~DesktopDisplays() override;
    int Count() const override;
    glm::ivec2 NativeSize(int display) const override;
    bool IsActive(int display) const override;
    void Activate(int display) override;
    void Present(Interface& interface);  // what belongs on the further displays

private:
    std::vector<std::pair<int, SDL_Window*>> m_windows;
};

// For tests and the driver.
class RecordingDisplays : public Displays {
public:
    std::vector<glm::ivec2> sizes{{1920, 1080}};
    std::vector<int> activated;

    int Count() const override { return static_cast<int>(sizes.size()); }
    glm::ivec2 NativeSize(int display) const override { return sizes.at(static_cast<size_t>(display)); }
    bool IsActive(int display) const override { return display == 0 || std::ranges::count(activated, display) > 0; }
    void Activate(int display) override { activated.push_back(display); }
};

}  // namespace engine
