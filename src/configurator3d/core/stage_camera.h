#pragma once
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/core/records/record.h"
#include "engine/gfx/stage/camera.h"

namespace ostrel {

// A camera on the stage: it looks at a point from a distance, turned around the upright axis of the stage.
struct StageCamera {
    std::string name;           // a member of CameraPositionEnum or ScreenshotType
    glm::vec3 target{0, 1, 0};  // metres; seen from the front, whatever the turn
    float turn = 0;             // degrees: 0 sees the front, 90 the wearer's left, 180 the back
    float tilt = 0;             // degrees: above 0 looks down
    float distance = 3;
    float fieldOfView = 25;

    engine::Camera ToCamera() const;
    // The way from one to the other leads around the product, never through it.
    static StageCamera Between(const StageCamera& from, const StageCamera& to, float amount);

    JSON_FIELDS(name, target, turn, tilt, distance, fieldOfView)
};

// Chosen by eye: data/tables/StageCameras.json.
struct StageCameraTable {
    std::vector<StageCamera> positions;
    std::vector<StageCamera> screenshots;  // of the front; the other sides are turned
    std::vector<StageCamera> film;         // the way of the recording camera
    float filmSeconds = 8;

    static const StageCameraTable& Shipped();
    const StageCamera* Screenshot(const std::string& name) const;

    JSON_FIELDS(positions, screenshots, film, filmSeconds)
};

}  // namespace ostrel
