#pragma once
#include <functional>

#include "demo/server/pdf/brochure_document.h"

namespace ostrel::server {

/// Gives the bytes of a picture: those in the document, or those that it names of a stored save.
using PictureSource = std::function<std::string(const std::string& saveId, const std::string& field)>;

std::string MakeBrochure(const BrochureDocument& document, const std::string& date, const PictureSource& pictures);

struct BrochureTheme {
    int id;
    const char* name;
    uint32_t paper, text, quietText, line, accent, cover;
    bool printable;
    const char* tags;
};
const std::vector<BrochureTheme>& BrochureThemes();

}  // namespace ostrel::server
