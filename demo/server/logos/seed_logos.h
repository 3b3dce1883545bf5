#pragma once
#include <string>
#include <vector>

#include "engine/core/records/record.h"

namespace ostrel::server {

struct Rgba {
    float r = 0, g = 0, b = 0, a = 1;
    JSON_FIELDS(r, g, b, a)
};

struct ProfileColour {
    std::string pantoneID;
    Rgba color;
    std::string pantoneHex, pantoneRgb;
    JSON_FIELDS(pantoneID, color, pantoneHex, pantoneRgb)
};

/// How a logo may be applied.
struct PatchProfile {
    int type = 0, applicationType = 0, processingType = 0;
    std::string sku;
    int dimension = 0, colorPalette = 0;
    std::vector<ProfileColour> colors;
    int optional = 0;
    std::string hash;
    int size = 0;
    std::string hashSR, codeJR, codeSR, widthJunior, heightJunior, widthSenior, heightSenior, code, width, height;
    JSON_FIELDS(type, applicationType, processingType, sku, dimension, colorPalette, colors, optional, hash, size,
                hashSR, codeJR, codeSR, widthJunior, heightJunior, widthSenior, heightSenior, code, width, height)
};

struct SeedLogo {
    int code = 0;
    std::string name;
    std::string extension;
    std::string file;  // its bytes
    std::vector<std::string> shops, clubs, teams;
    std::vector<PatchProfile> profiles;
    std::string brochure;                // code of the kit that uses it
    std::vector<std::string> workflows;  // of all kits that use it, by their numbers
};

const std::vector<SeedLogo>& SeedLogos();

}  // namespace ostrel::server
