#pragma once
// A world with a scene, for tests of the library's components.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/platform/headless.h"
#include "engine/scene/shapes.h"
#include "engine/scene/space.h"

namespace ostrel {

MATCHER_P(IsAt, place, testing::PrintToString(std::vector{place.x, place.y, place.z})) {
    *result_listener << arg.x << " " << arg.y << " " << arg.z;
    return glm::distance(glm::vec3(arg), place) < 2e-3f;
}

class SceneTest : public testing::Test {
protected:
    SceneTest() { engine::LogBook::Shared().Clear(); }

    engine::Object& Node(std::string name, glm::vec3 place = {}, engine::Object* parent = nullptr) {
        engine::Object& node = *(parent ? *parent : machine.scene).AddChild(std::move(name));
        node.GetTransform().position = place;
        return node;
    }
    engine::Object& Cube(glm::vec3 place = {}, engine::Object* parent = nullptr) {
        engine::Object& cube = Node("cube", place, parent);
        cube.Add<engine::MeshRenderer>(engine::BoxMesh())->SetMaterials({white});
        return cube;
    }
    // With its settings made before it wakes.
    template <class T, class SetUp>
    T& Add(engine::Object& object, SetUp setUp) {
        object.SetActive(false);
        T& component = *object.Add<T>();
        setUp(component);
        object.SetActive(true);
        return component;
    }
    void Step(int frames = 1, double seconds = 0.25) {
        for (int i = 0; i < frames; ++i) machine.Step(seconds);
    }
    void Hold(engine::Key key, bool isDown = true) {
        using enum engine::InputEvent::Kind;
        machine.interface.GetInput().Add({.kind = isDown ? KeyDown : KeyUp, .key = key});
        Step();
    }
    void Press(engine::Key key) {
        Hold(key);
        Hold(key, false);
    }
    static bool Logged(std::string_view part) {
        return std::ranges::any_of(engine::LogBook::Shared().Lines(),
                                   [&](const auto& line) { return line.text.find(part) != std::string::npos; });
    }

    engine::Headless machine;
    engine::Shared<engine::Material> white = engine::LitMaterial(engine::kWhite);
};

}  // namespace ostrel
