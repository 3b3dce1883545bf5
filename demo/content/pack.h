#pragma once
#include <filesystem>

#include "demo/content/catalogue.h"

namespace ostrel::content {

struct PackOptions {
    Sources sources;
    std::filesystem::path pictures;  // made by DrawPictures
    std::filesystem::path garments;  // made by BuildGarments
    std::filesystem::path output;
    int threads = 4;
    std::filesystem::path portraits = {};  // pictures of the seed's designs stay there from one pack to the next
};

// Puts everything together that a content server hands out, and what the program carries built in:
//   pkgs/…      the server's folder of that name
//   news/…      news in each language
//   builtin/…   the first copy of the databases, for a launch without network, and the program's own pictures
// Texts served from here name the server as http://127.0.0.1:8080; whoever serves them puts the real address there.
void BuildPack(const PackOptions& options);

}  // namespace ostrel::content
