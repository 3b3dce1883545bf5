#pragma once
#include <glm/vec4.hpp>

#include "engine/gfx/draw_list.h"
#include "engine/ui/visual.h"

namespace engine {

// A picture, tinted with the graphic's colour. Without one, or once it is released, nothing shows.
class Image : public Graphic {
public:
    const Shared<Texture>& GetTexture() const { return m_texture; }
    void SetTexture(Shared<Texture> texture);

    bool KeepsAspect() const { return m_keepsAspect; }
    void SetKeepsAspect(bool keeps);
    void SetFills(bool fills);  // with the aspect kept: covers the whole rectangle, cut at its edges
    void SetCorner(float radius);
    void SetGrey(float amount);  // 1 takes all colour away
    using Sweep = PictureLook::Sweep;
    void SetFillAmount(float amount, Sweep sweep = Sweep::Horizontal);

    Wish WidthWish() const override;
    Wish HeightWish(float width) const override;
    void Draw(DrawList& list, const Box& box) override;

protected:
    Shared<Texture> m_texture;
    PictureLook m_look;
    bool m_keepsAspect = true;
    bool m_fills = false;
};

// A texture that others keep drawing into: it is looked at in every frame.
class RawImage : public Image {
public:
    RawImage() { m_keepsAspect = false; }
    void OnLateFrame() override;

private:
    unsigned m_shownVersion = 0;
};

// An icon of the theme in the graphic's colour.
class Icon : public Graphic {
public:
    explicit Icon(std::string_view name = {}, float size = 24);
    const std::string& Name() const { return m_name; }
    void SetName(std::string_view name);
    float Size() const { return m_size; }
    void SetSize(float size);
    Wish WidthWish() const override { return {m_size, m_size}; }
    Wish HeightWish(float) const override { return {m_size, m_size}; }
    void Draw(DrawList& list, const Box& box) override;

private:
    std::string m_name;
    char32_t m_code = 0;
    float m_size;
};

}  // namespace engine
