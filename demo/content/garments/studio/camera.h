#pragma once
#include <limits>

#include "demo/content/garments/studio/studio.h"

namespace ostrel::content::garments {

// Projects points to pixels; z grows towards the viewer.
class Camera {
public:
    // `perspective` is the distance to the target; 0: parallel.
    Camera(Vec3 towardsEye, Vec3 target, float millimetresHigh, int width, int height, float perspective)
        : m_z(towardsEye),
          m_x(Normalised(cross(Vec3{0, 1, 0}, towardsEye))),
          m_y(cross(towardsEye, m_x)),
          m_target(target),
          m_middle(width * 0.5f, height * 0.5f),
          m_scale(height / millimetresHigh),
          m_perspective(perspective) {}

    Vec3 Eye() const { return m_target + m_z * m_perspective; }
    Vec3 Project(Vec3 p) const {
        const Vec3 d = p - m_target;
        const float z = dot(d, m_z),
                    scale = m_perspective > 0 ? m_scale * m_perspective / (m_perspective - z) : m_scale;
        return {m_middle.x + dot(d, m_x) * scale, m_middle.y + dot(d, m_y) * scale, z};
    }

private:
    Vec3 m_z, m_x, m_y, m_target;
    Vec2 m_middle;
    float m_scale, m_perspective;
};

// The soft shadow of one light.
class Shadow {
public:
    Shadow(const std::vector<Dressed>&, Vec3 towardsLight, Vec3 middle);
    float Light(Vec3 point, uint32_t grain) const;  // 0 in full shadow, 1 in full light

private:
    Camera m_camera;
    std::vector<float> m_depth;
};

}  // namespace ostrel::content::garments
