#pragma once
#include <functional>
#include <glm/gtc/quaternion.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/gfx/stage/mesh.h"

namespace engine {
class Animator;
}

namespace ostrel {

// Small operations on texts and poses.
class ZoltUtils {
public:
    // Takes out the characters that file names may not hold, and some that only cause trouble in them.
    static std::string RemoveInvalidFilenameCharacters(std::string_view text);
    // "20240131", "20240131_154502", "20240131_154502_007".
    static std::string GetIsoDate(bool useUtc, bool appendTime, bool appendMs);
    static std::string StripHTML(std::string_view text);
    static bool IsValidEmail(std::string_view text);
    static glm::vec3 ToVector3(std::string_view text);  // "(1, 2, 3)" or "1,2,3"
    // Each component with the fewest decimals that show it exactly.
    static std::string ToStringFull(glm::vec3 vector, int maximumDecimals);

    static float AngleSigned(glm::vec3 a, glm::vec3 b, glm::vec3 axis);  // degrees
    // The point of the first line nearest to the second; none for parallel ones.
    static std::optional<glm::vec3> GetNearestPoint(const engine::Ray& a, const engine::Ray& b);
    // The child "_center"; where there is none, one is made in the middle of all that is drawn below the object.
    static engine::Object& GetCenterBoundsTransform(engine::Object& object);
    static void ScaleFromCenter(engine::Object& target, glm::vec3 scale) {
        ScaleAround(target, GetCenterBoundsTransform(target), scale);
    }
    // The pivot keeps its place in the world.
    static void ScaleAround(engine::Object& target, engine::Object& pivot, glm::vec3 scale);
    static void LookAtInverse(engine::Object& object, glm::vec3 worldPoint);
    static glm::quat InverseTransformRotation(const engine::Object& object, glm::quat rotation);
    static glm::quat TransformRotation(const engine::Object& object, glm::quat rotation);
    static void ResetLocPosRot(engine::Object& object, bool position, bool rotation, float seconds,
                               std::function<void()> done = {});

    static bool HasParameter(const engine::Animator& animator, std::string_view name);
    // Calls back once the layer is so far into that state, after it was in `passThrough` if that is named. It looks
    // inside the call, then at the end of each frame.
    static engine::RoutineHandle WaitForState(engine::Animator& animator, engine::Component& executor, int layer,
                                              std::string state, std::string passThrough, float normalizedTime,
                                              std::function<void()> callback);
};

}  // namespace ostrel
