#include "engine/gfx/screen_picture.h"

#include "engine/gfx/device.h"
#include "engine/gfx/render_target.h"

namespace engine {

ScreenPicture::ScreenPicture(const Colour& ground) : m_ground(ground) {}
ScreenPicture::~ScreenPicture() = default;

bool ScreenPicture::Update(std::span<const DrawList* const> lists, int width, int height, float scale,
                           glm::vec2 offset) {
    const Device* device = Device::Current();
    if (!device || width <= 0 || height <= 0 || scale <= 0) return false;
    const bool isNew = !m_target || m_target->Width() != width || m_target->Height() != height || m_scale != scale ||
                       m_offset != offset || m_generation != device->Generation() || m_shown.size() != lists.size();
    const Box whole{-offset.x / scale, -offset.y / scale, static_cast<float>(width) / scale,
                    static_cast<float>(height) / scale};
    Box dirty = isNew ? whole : Box();
    for (size_t i = 0; !isNew && i < lists.size(); ++i) dirty = dirty.Joined(lists[i]->DifferenceTo(m_shown[i]));
    dirty = dirty.Cut(whole);
    if (dirty.IsEmpty()) return false;

    if (isNew && (!m_target || m_target->Width() != width || m_target->Height() != height ||
                  m_generation != device->Generation()))
        m_target = std::make_unique<RenderTarget>(width, height, RenderTargetOptions{.isOpaque = true});
    m_generation = device->Generation();
    m_scale = scale;
    m_offset = offset;
    DrawList ground;
    ground.FillBox(whole, m_ground);
    const DrawArea area{scale, offset, dirty};
    Render(ground, *m_target, area);
    m_shown.resize(lists.size());
    for (size_t i = 0; i < lists.size(); ++i) {
        Render(*lists[i], *m_target, area);
        m_shown[i] = lists[i]->Remembered();
    }
    return true;
}

void ScreenPicture::Show() {
    if (m_target) m_target->CopyToScreen();
}

}  // namespace engine
