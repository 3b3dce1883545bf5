#include "engine/gfx/stage/material.h"

#include "engine/gfx/stage/cloth_look.h"

namespace engine {

Material::Values Material::s_globals;

const glm::vec4* Material::Values::Find(std::string_view name) const {
    for (const auto& [known, value] : vectors)
        if (known == name) return &value;
    return nullptr;
}

void Material::Values::Set(std::string_view name, glm::vec4 value) {
    for (auto& [known, old] : vectors) {
        if (known != name) continue;
        version += old != value;
        old = value;
        return;
    }
    vectors.emplace_back(name, value);
    ++version;
}

Shared<Material> Material::Copy() const {
    Shared<Material> copy = MakeShared<Material>(m_shader);
    copy->m_order = m_order;
    copy->m_values = m_values;
    copy->m_textures = m_textures;
    return copy;
}

void Material::SetVector(std::string_view name, glm::vec4 value) {
    m_values.Set(name, value);
}

void Material::SetGlobalVector(std::string_view name, glm::vec4 value) {
    s_globals.Set(name, value);
}

void Material::SetTexture(std::string_view name, Shared<Texture> value) {
    for (auto& [known, old] : m_textures) {
        if (known != name) continue;
        m_values.version += old != value;
        old = std::move(value);
        return;
    }
    m_textures.emplace_back(name, std::move(value));
    ++m_values.version;
}

void Material::SetOrder(int order) {
    m_values.version += m_order != order;
    m_order = order;
}

glm::vec4 Material::GetVector(std::string_view name, glm::vec4 otherwise) const {
    if (const glm::vec4* own = m_values.Find(name)) return *own;
    const glm::vec4* global = s_globals.Find(name);
    return global ? *global : otherwise;
}

Colour Material::GetColour(std::string_view name, const Colour& otherwise) const {
    const glm::vec4 value = GetVector(name, {otherwise.r, otherwise.g, otherwise.b, otherwise.a});
    return {value.x, value.y, value.z, value.w};
}

Shared<Texture> Material::GetTexture(std::string_view name) const {
    for (const auto& [known, value] : m_textures)
        if (known == name) return value;
    return {};
}

unsigned Material::TextureVersions() const {
    unsigned sum = 0;
    for (const auto& [name, texture] : m_textures) sum += texture ? texture->Version() : 0;
    return sum;
}

void ClothLook::Apply() const {
    Material::SetGlobalFloat("Cloth_Smoothness", smoothness);
    Material::SetGlobalFloat("Cloth_Smoothness_Rib", smoothnessRib);
    Material::SetGlobalFloat("Cloth_Metallic", metallic);
    Material::SetGlobalFloat("Cloth_DetailClamp", detailClamp);
    Material::SetGlobalFloat("Cloth_DetailClamp_Rib", detailClampRib);
    Material::SetGlobalFloat("Cloth_DetailMapBias", detailMapBias);
    Material::SetGlobalFloat("Cloth_Albedo_Levels", albedoLevels);
    Material::SetGlobalFloat("Cloth_Albedo_Destaturation", albedoDesaturation);
    Material::SetGlobalFloat("Cloth_Brightness", brightness);
    Material::SetGlobalFloat("Cloth_AmbientValue", ambientValue);
}

}  // namespace engine
