#include "demo/server/logos/conversion.h"

#include "demo/server/logos/colours.h"
#include "demo/server/logos/vector_picture.h"
#include "engine/core/files/digest.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"

namespace ostrel::server {

namespace {

// Files with this text fail, to show what the application does then.
constexpr std::string_view failureText = "DEMO-FAIL";

struct Mask {
    int originalWidth = 0, originalHeight = 0, offsetX = 0, offsetY = 0, trimmedWidth = 0, trimmedHeight = 0;
    JSON_FIELDS(originalWidth, originalHeight, offsetX, offsetY, trimmedWidth, trimmedHeight)
};

struct ConversionReply {
    std::string hash, png;
    float width = 0, height = 0;
    std::vector<FoundColour> colors;
    std::vector<MatchedColour> colorsOstrel, colorsPantone, colorsPantoneMadeira;
    int imagesCount = 1;
    Mask mask;
    JSON_FIELDS(hash, png, width, height, colors, colorsOstrel, colorsPantone, colorsPantoneMadeira, imagesCount, mask)
};

HttpReply Convert(const Call& call) {
    const std::string& extension = call.places[0];
    if (!IsVectorType(extension)) return Refused(415);
    if (engine::Contains(call.body, failureText)) return Refused(500);
    const auto drawn = DrawVector(call.body, extension);
    if (!drawn) return Refused(422);

    ConversionReply reply;
    const int width = drawn->picture.Width(), height = drawn->picture.Height();
    reply.hash = engine::ToLower(engine::Md5Upper(call.body));
    reply.png = engine::ToBase64(engine::EncodePng(drawn->picture));
    reply.width = static_cast<float>(width);
    reply.height = static_cast<float>(height);
    reply.colors = FindColours(drawn->picture);
    reply.colorsOstrel = Match(reply.colors, Palette::Brand);
    reply.colorsPantone = Match(reply.colors, Palette::Pantone);
    reply.colorsPantoneMadeira = Match(reply.colors, Palette::Threads);
    reply.mask = {drawn->originalWidth, drawn->originalHeight, drawn->offsetX, drawn->offsetY, width, height};
    return Json(engine::json::Write(reply));
}

}  // namespace

void AddConversion(Router& router) {
    router.On("POST", "api/convert/*/**", Convert);
}

}  // namespace ostrel::server
