#include "engine/gfx/flat/programs.h"

namespace engine {
namespace {

constexpr char kPlainVertex[] = R"(
uniform vec2 toClip;
in vec2 position;
in vec2 texturePlace;
in vec4 colour;
out vec2 place;
out vec4 tint;
void main() {
    gl_Position = vec4(position * toClip - 1.0, 0.0, 1.0);
    place = texturePlace;
    tint = vec4(colour.rgb * colour.a, colour.a);
}
)";

constexpr char kShapeVertex[] = R"(
uniform vec2 toClip;
in vec2 position;
in vec2 texturePlace;
in vec2 local;
in vec2 halfSize;
in vec3 form;
in vec4 colour;
in vec4 second;
out vec2 place;
out vec2 at;
out vec2 size;
out vec3 kind;
out vec4 tint;
out vec4 other;
void main() {
    gl_Position = vec4(position * toClip - 1.0, 0.0, 1.0);
    place = texturePlace;
    at = local;
    size = halfSize;
    kind = form;
    tint = vec4(colour.rgb * colour.a, colour.a);
    other = vec4(second.rgb * second.a, second.a);
}
)";

// Distance to the edge of a box with round corners, in pixels; negative inside.
constexpr char kDistance[] = R"(
float distanceTo(vec2 point, vec2 halfSize, float radius) {
    vec2 q = abs(point) - halfSize + radius;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
}
)";

constexpr char kClip[] = R"(
uniform vec4 clipBox;
uniform vec4 clipCorners;
vec4 clipped(vec4 colour) {
    vec2 point = gl_FragCoord.xy - clipBox.xy;
    vec2 radii = point.x < 0.0 ? clipCorners.xw : clipCorners.yz;
    return colour * clamp(0.5 - distanceTo(point, clipBox.zw, point.y < 0.0 ? radii.x : radii.y), 0.0, 1.0);
}
)";
constexpr char kNoClip[] = "#define clipped(colour) (colour)\n";

constexpr char kPlainInputs[] = "in vec2 place;\nin vec4 tint;\nuniform sampler2D picture;\nout vec4 result;\n";
constexpr char kShapeInputs[] = R"(
in vec2 place;
in vec2 at;
in vec2 size;
in vec3 kind;
in vec4 tint;
in vec4 other;
uniform sampler2D picture;
out vec4 result;
)";

// With a trace of noise against visible steps.
constexpr char kGradient[] = R"(
vec4 gradient() {
    float along = clamp(kind.z > 0.5 ? length(place) : place.y, 0.0, 1.0);
    float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5;
    vec4 colour = mix(tint, other, along);
    return vec4(colour.rgb + noise / 255.0 * colour.a, colour.a);
}
)";

constexpr const char* kBodies[] = {
    // Solid
    "void main() { result = clipped(tint); }",
    // Picture
    "void main() { result = clipped(tint * texture(picture, place)); }",
    // ExactPicture: pixel by pixel
    "void main() { result = clipped(tint * texelFetch(picture, ivec2(place), 0)); }",
    // Glyph: its pixels are those of the screen
    "void main() { result = clipped(tint * texelFetch(picture, ivec2(place), 0).r); }",
    // SoftGlyph: turned or growing
    "void main() { result = clipped(tint * texture(picture, place / vec2(textureSize(picture, 0))).r); }",
    // Shape
    R"(void main() {
        float far = distanceTo(at, size, kind.x);
        vec4 colour = mix(other, tint, clamp(0.5 - far - kind.z, 0.0, 1.0));
        result = clipped(colour * clamp(0.5 - far, 0.0, 1.0));
    })",
    // Shadow
    R"(void main() {
        float cover = clamp(0.5 - distanceTo(at, size, kind.x) * kind.y, 0.0, 1.0);
        result = clipped(tint * (cover * cover * (3.0 - 2.0 * cover)));
    })",
    // Gradient
    "void main() { result = clipped(gradient()); }",
    // RoundGradient
    "void main() { result = clipped(gradient() * clamp(0.5 - distanceTo(at, size, kind.x), 0.0, 1.0)); }",
    // RoundPicture
    R"(void main() {
        vec4 colour = texture(picture, place);
        colour.rgb = mix(colour.rgb, vec3(dot(colour.rgb, vec3(0.299, 0.587, 0.114))), kind.z);
        result = clipped(tint * colour * clamp(0.5 - distanceTo(at, size, kind.x), 0.0, 1.0));
    })",
    // Arc: upright and symmetric; size holds radius and half the width, kind the direction of its end
    R"(void main() {
        vec2 point = vec2(abs(at.x), at.y);
        float beyond = kind.y * point.x - kind.x * point.y;
        float ring = abs(length(point) - size.x);
        float far = kind.z > 0.5 ? (beyond > 0.0 ? length(point - kind.xy * size.x) : ring) - size.y
                                 : max(ring - size.y, beyond);
        result = clipped(tint * clamp(0.5 - far, 0.0, 1.0));
    })",
};
static_assert(std::size(kBodies) == static_cast<size_t>(FlatProgram::Count));

constexpr const char* kNames[] = {"solid",  "picture",  "exact picture",  "glyph",         "soft glyph", "shape",
                                  "shadow", "gradient", "round gradient", "round picture", "arc"};
static_assert(std::size(kNames) == std::size(kBodies));

}  // namespace

ShaderProgram& FlatPrograms::Get(FlatProgram program, bool hasRoundClip) {
    const int index = static_cast<int>(program);
    std::unique_ptr<ShaderProgram>& made = m_programs[index][hasRoundClip];
    if (made) return *made;
    const bool isShape = UsesShapeVertices(program);
    const std::string fragment = std::string(isShape ? kShapeInputs : kPlainInputs) + kDistance +
                                 (hasRoundClip ? kClip : kNoClip) + (isShape ? kGradient : "") + kBodies[index];
    if (isShape)
        made =
            std::make_unique<ShaderProgram>(kNames[index], kShapeVertex, fragment,
                                            std::initializer_list<const char*>{"position", "texturePlace", "local",
                                                                               "halfSize", "form", "colour", "second"});
    else
        made =
            std::make_unique<ShaderProgram>(kNames[index], kPlainVertex, fragment,
                                            std::initializer_list<const char*>{"position", "texturePlace", "colour"});
    return *made;
}

}  // namespace engine
