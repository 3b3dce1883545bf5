#pragma once
#include "demo/server/router.h"

namespace ostrel::server {

struct DocumentSources {
    std::function<std::string()> today;
    /// The bytes of a stored file that the sender of the request may see; any save's when no id is given.
    std::function<std::string(const Call& call, const std::string& saveId, const std::string& name)> storedFile;
};

/// Brochures as PDF with their themes, and archives of pictures. Nothing is kept.
void AddDocuments(Router& router, DocumentSources sources);

}  // namespace ostrel::server
