#include "engine/scene/scene_fields.h"

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/scene/scene_camera.h"
#include "engine/scene/shapes.h"
#include "engine/scene/space.h"
#include "engine/ui/key_names.h"
#include "engine/ui/panels/panels.h"

namespace engine {

std::string SceneFieldBinder::Text(std::string_view name) {
    std::string text;
    m_binder.Bind(name, text);
    return text;
}

void SceneFieldBinder::Complain(std::string_view name, const std::string& text) const {
    LogError(Format("{0}: \"{1}\" is nothing that {2} can be", m_owner.GetObject().Name(), text, name));
}

void SceneFieldBinder::Bind(std::string_view name, Key& field) {
    const std::string text = Text(name);
    if (const auto key = FindKey(text))
        field = *key;
    else if (!text.empty())
        Complain(name, text);
}

void SceneFieldBinder::Bind(std::string_view name, Shared<Texture>& field) {
    const std::string text = Text(name);
    if (text.empty()) return;
    if (auto picture = DecodePicture(ReadFileOrEmpty(ShippedPath(text))))
        field = MakeShared<Texture>(std::move(*picture), TextureOptions{.mipmaps = true});
    else
        Complain(name, text);
}

std::vector<float> SceneFieldBinder::Numbers(std::string_view name, size_t count) {
    const std::string text = Text(name);
    std::vector<float> numbers;
    for (const std::string& word : Split(text, " "))
        if (const auto number = ParseFloat(word)) numbers.push_back(*number);
    if (numbers.size() == count) return numbers;
    if (!text.empty()) Complain(name, text);
    return {};
}

Object* SceneFieldBinder::Named(std::string_view name) {
    const std::string text = Text(name);
    if (text.empty()) return nullptr;
    for (const Object* around = &m_owner.GetObject(); around; around = around->Parent())
        if (Object* found = around->FindDeep(text)) return found;
    Complain(name, text);
    return nullptr;
}

namespace {

void ReadPose(Element& element) {
    const auto vector = [&](std::string_view attribute, float otherwise) {
        const std::vector<float> n = element.Numbers(attribute, {1, 3});
        return n.size() == 3 ? glm::vec3(n[0], n[1], n[2]) : glm::vec3(n.empty() ? otherwise : n[0]);
    };
    Transform& transform = element.GetObject().GetTransform();
    transform.position = vector("at", 0);
    transform.SetEulerDegrees(vector("turn", 0));
    transform.scale = vector("scale", 1);
}

void ReadObject(Element& element) {
    ReadPose(element);
    const int shape = element.Choice("shape", {"none", "cube", "ball", "capsule"});
    if (shape == 0) return;
    const Shared<Mesh> mesh = shape == 1 ? BoxMesh() : CapsuleMesh(0.5f, shape == 2 ? 1 : 2);
    element.GetObject().Add<MeshRenderer>(mesh)->SetMaterials({LitMaterial(element.GetColour("colour", kWhite))});
}

void ReadCamera(Element& element) {
    ReadPose(element);
    SceneCamera& camera = *element.GetObject().Add<SceneCamera>();
    camera.fieldOfView = element.Number("fieldOfView", camera.fieldOfView);
    camera.ground = element.GetColour("colour", camera.ground);
}

}  // namespace

void AddSceneElements() {
    Panels::Self().SetElement("object", ReadObject);
    Panels::Self().SetElement("camera", ReadCamera);
}

}  // namespace engine
