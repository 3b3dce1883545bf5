#include "zoltlib/utilities/zolt_utils.h"

#include "engine/core/log.h"
#include "engine/core/text/culture.h"
#include "engine/core/text/dates.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"
#include "engine/core/world.h"
#include "engine/scene/animator.h"
#include "engine/scene/space.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {

std::string ZoltUtils::RemoveInvalidFilenameCharacters(std::string_view text) {
    constexpr std::string_view kRemoved = "#%&{}\\<>*?/ $!'\":@+`|=()^[]";
    std::string kept;
    for (const char c : text)
        if (kRemoved.find(c) == std::string_view::npos) kept += c;
    return engine::Replace(kept, "£", "");
}

std::string ZoltUtils::GetIsoDate(bool useUtc, bool appendTime, bool appendMs) {
    const engine::Instant now = engine::ToInstant(engine::World::Current().GetClock().UtcNow());
    const std::string_view pattern = !appendTime ? "yyyyMMdd" : appendMs ? "yyyyMMdd_HHmmss_fff" : "yyyyMMdd_HHmmss";
    return engine::FormatDate(now, pattern, useUtc ? engine::Zone::Utc : engine::Zone::Local);
}

std::string ZoltUtils::StripHTML(std::string_view text) {
    static const engine::Pattern tag("<.*?>");
    return tag.Replace(text, "");
}

namespace {

bool IsAsciiLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
bool IsAsciiAlphanumeric(char c) {
    return IsAsciiLetter(c) || (c >= '0' && c <= '9');
}
// Letters and digits of any script count inside a part, not at its ends.
bool AreWordCharacters(std::string_view text, std::string_view also) {
    for (const char32_t point : engine::ToCodePoints(text)) {
        const bool isAlso = point < 128 && also.find(static_cast<char>(point)) != std::string_view::npos;
        if (!isAlso && point != U'_' && !engine::IsLetter(point) && !engine::IsDecimalDigit(point)) return false;
    }
    return true;
}
bool IsPart(std::string_view part, std::string_view also) {
    return !part.empty() && IsAsciiAlphanumeric(part.front()) && IsAsciiAlphanumeric(part.back()) &&
           AreWordCharacters(part, also);
}

}  // namespace

// The usual pattern for addresses backtracks without end on long input; these rules accept the same in one pass:
// name @ parts with dots between them, the last one of 2 to 9 letters.
bool ZoltUtils::IsValidEmail(std::string_view text) {
    const size_t at = text.find('@');
    if (at == std::string_view::npos || !IsPart(text.substr(0, at), "-.")) return false;
    const auto parts = engine::Split(text.substr(at + 1), ".");
    if (parts.size() < 2) return false;
    for (size_t i = 0; i + 1 < parts.size(); ++i)
        if (parts[i].size() < 2 || !IsPart(parts[i], "-")) return false;
    const std::string& last = parts.back();
    return last.size() >= 2 && last.size() <= 9 && std::all_of(last.begin(), last.end(), IsAsciiLetter);
}

glm::vec3 ZoltUtils::ToVector3(std::string_view text) {
    if (text.empty()) return engine::LogError("String is empty"), glm::vec3(0);
    if (text.front() == '(') text = text.substr(1, text.size() < 2 ? 0 : text.size() - 2);
    const auto parts = engine::Split(text, ",");
    if (parts.size() != 3) return engine::LogError("Three vector values were not found"), glm::vec3(0);
    glm::vec3 vector(0);
    for (int i = 0; i < 3; ++i) {
        const auto value = engine::ParseFloat(engine::Trim(parts[static_cast<size_t>(i)]));
        if (!value) {
            engine::LogError("Unable to parse string part to float: " + parts[static_cast<size_t>(i)]);
            return glm::vec3(0);
        }
        vector[i] = *value;
    }
    return vector;
}

std::string ZoltUtils::ToStringFull(glm::vec3 vector, int maximumDecimals) {
    std::vector<std::string> parts;
    for (int i = 0; i < 3; ++i) {
        const auto isExact = [value = vector[i]](int decimals) {
            const float scaled = value * std::pow(10.0f, static_cast<float>(decimals));
            return scaled == std::floor(scaled);
        };
        int decimals = 0;
        while (decimals < maximumDecimals && !isExact(decimals)) ++decimals;
        parts.push_back(engine::ToGrouped(vector[i], decimals));
    }
    return engine::Join(parts, ", ");
}

float ZoltUtils::AngleSigned(glm::vec3 a, glm::vec3 b, glm::vec3 axis) {
    return glm::degrees(std::atan2(glm::dot(axis, glm::cross(a, b)), glm::dot(a, b)));
}

std::optional<glm::vec3> ZoltUtils::GetNearestPoint(const engine::Ray& a, const engine::Ray& b) {
    const float lengthA = glm::dot(a.direction, a.direction), lengthB = glm::dot(b.direction, b.direction);
    const float both = glm::dot(a.direction, b.direction);
    const float determinant = lengthA * lengthB - both * both;
    if (lengthA == 0 || lengthB == 0 || determinant == 0) return std::nullopt;
    const glm::vec3 between = b.origin - a.origin;
    const float t = (glm::dot(between, a.direction) * lengthB - both * glm::dot(between, b.direction)) / determinant;
    return a.origin + a.direction * t;
}

namespace {

constexpr const char* kCentre = "_center";

engine::Object* FindCentre(engine::Object& object) {
    if (object.Name() == kCentre) return &object;
    for (int i = 0; i < object.ChildCount(); ++i)
        if (object.Child(i)->IsActive())
            if (engine::Object* found = FindCentre(*object.Child(i))) return found;
    return nullptr;
}

}  // namespace

engine::Object& ZoltUtils::GetCenterBoundsTransform(engine::Object& object) {
    if (engine::Object* known = FindCentre(object)) return *known;
    engine::Object& centre = *object.AddChild(kCentre);
    const engine::Bounds bounds =
        engine::WorldBounds(engine::ComponentsBelow<engine::MeshRenderer>(object, engine::Inactive::With));
    if (!bounds.isEmpty) centre.GetTransform().SetWorldPosition(bounds.Middle());
    return centre;
}

void ZoltUtils::ScaleAround(engine::Object& target, engine::Object& pivot, glm::vec3 scale) {
    engine::Transform& transform = target.GetTransform();
    const glm::vec3 place = engine::PositionOf(pivot);
    // One below the target needs no inverse, so it can also be scaled up from nothing.
    const bool isBelow = pivot.IsBelow(target);
    const glm::vec3 local = isBelow ? glm::vec3(0) : glm::vec3(glm::inverse(transform.ToWorld()) * glm::vec4(place, 1));
    transform.scale = scale;
    const glm::vec3 moved = isBelow ? engine::PositionOf(pivot) : glm::vec3(transform.ToWorld() * glm::vec4(local, 1));
    transform.SetWorldPosition(transform.WorldPosition() + place - moved);
}

void ZoltUtils::LookAtInverse(engine::Object& object, glm::vec3 worldPoint) {
    const glm::vec3 away = engine::PositionOf(object) - worldPoint;
    if (away != glm::vec3(0)) object.GetTransform().SetWorldRotation(engine::LookRotation(away));
}

glm::quat ZoltUtils::InverseTransformRotation(const engine::Object& object, glm::quat rotation) {
    return glm::inverse(object.GetTransform().WorldRotation()) * rotation;
}

glm::quat ZoltUtils::TransformRotation(const engine::Object& object, glm::quat rotation) {
    return object.GetTransform().WorldRotation() * rotation;
}

void ZoltUtils::ResetLocPosRot(engine::Object& object, bool position, bool rotation, float seconds,
                               std::function<void()> done) {
    const glm::vec3 fromPosition = object.GetTransform().position;
    const glm::quat fromRotation = object.GetTransform().rotation;
    const auto apply = [=, target = engine::Ref<engine::Object>(&object)](float progress) {
        if (!target) return;
        const float eased = Delayer::CurveEaseInOut(progress);
        if (position) target->GetTransform().position = fromPosition * (1 - eased);
        if (rotation)
            target->GetTransform().rotation = glm::normalize(glm::lerp(fromRotation, glm::quat(1, 0, 0, 0), eased));
    };
    Delayer::LerpFloat(nullptr, 0, 1, seconds, apply, std::move(done));
}

bool ZoltUtils::HasParameter(const engine::Animator& animator, std::string_view name) {
    return animator.FindParameter(engine::Animator::StringToHash(name)) != nullptr;
}

namespace {

engine::Routine WatchForState(engine::Ref<engine::Animator> animator, int layer, std::string state,
                              std::string passThrough, float normalizedTime, std::function<void()> callback) {
    for (bool hasPassed = passThrough.empty(); animator;) {
        const engine::AnimatorStateInfo now = animator->CurrentState(layer);
        hasPassed = hasPassed || now.IsName(passThrough);
        if (hasPassed && now.IsName(state) && now.normalizedTime >= normalizedTime) {
            if (callback) callback();
            co_return;
        }
        co_await engine::EndOfFrame();
    }
}

}  // namespace

engine::RoutineHandle ZoltUtils::WaitForState(engine::Animator& animator, engine::Component& executor, int layer,
                                              std::string state, std::string passThrough, float normalizedTime,
                                              std::function<void()> callback) {
    return executor.Start(WatchForState(&animator, layer, std::move(state), std::move(passThrough),
                                        std::clamp(normalizedTime, 0.0f, 1.0f), std::move(callback)));
}

}  // namespace ostrel
