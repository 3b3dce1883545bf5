#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/records/named_enum.h"

namespace ostrel {

// The role of a custom among a team's uniforms.
NAMED_ENUM(CustomCategory, NONE = 0, HOME = 1, AWAY = 2, THIRD = 3, GOALKEEPER = 4, LIBERO = 5)
NAMED_ENUM(ScreenshotPosition, FRONT = 0, BACK = 1, SIDE = 2, OTHERSIDE = 3)
// Where a colour goes: colour areas, neck, heroes, template, and a lettering's face and outline.
NAMED_ENUM(ColorApplicationPosition, Body = 0, Neck = 1, Hero = 2, Template = 3, Text = 4, TextOutline = 5)

// A decorative element of a product, with its colour.
class HeroData {
public:
    HeroData(std::string heroName, std::string color) : m_heroName(std::move(heroName)), m_color(std::move(color)) {}
    const std::string& GetHeroName() const { return m_heroName; }
    const std::string& GetColor() const { return m_color; }
    void SetColor(const std::string& color) { m_color = color; }
    std::string GetHeroNameWithoutHERO_TemplateID() const;  // "HERO_T12_Stripe": "stripe"
    std::string GetNameCatalogKey() const;
    std::string GetCataloguedName() const;

private:
    std::string m_heroName;
    std::string m_color;
};

// A part of a product that has one colour.
class AreaColore {
public:
    AreaColore(std::string areaName, std::string colorID)
        : m_areaName(std::move(areaName)), m_colorID(std::move(colorID)) {}
    const std::string& GetAreaName() const { return m_areaName; }
    void SetAreaName(const std::string& name) { m_areaName = name; }
    const std::string& GetColorID() const { return m_colorID; }
    void SetColorID(const std::string& id) { m_colorID = id; }
    std::string GetNameCatalogKey() const;
    std::string GetCataloguedName() const;

private:
    std::string m_areaName;
    std::string m_colorID;
};

// The colour areas of one product.
class AreeColore {
public:
    const std::vector<std::shared_ptr<AreaColore>>& GetAreeColore() const { return m_areeColore; }
    void SetAreeColore(std::vector<std::shared_ptr<AreaColore>> list) { m_areeColore = std::move(list); }
    void Add(std::shared_ptr<AreaColore> areaColore);  // that very object at most once
    std::shared_ptr<AreaColore> GetAreaColoreByAreaName(const std::string& areaName) const;
    bool ContainsAreaColoreName(const std::string& areaName) const;

private:
    std::vector<std::shared_ptr<AreaColore>> m_areeColore;
};

}  // namespace ostrel
