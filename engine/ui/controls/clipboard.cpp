#include "engine/ui/controls/clipboard.h"

namespace engine {
namespace {

std::unique_ptr<Clipboard>& Instance() {
    static std::unique_ptr<Clipboard> clipboard = std::make_unique<Clipboard>();
    return clipboard;
}

}  // namespace

Clipboard& Clipboard::Current() {
    return *Instance();
}

void Clipboard::Replace(std::unique_ptr<Clipboard> clipboard) {
    Instance() = clipboard ? std::move(clipboard) : std::make_unique<Clipboard>();
}

}  // namespace engine
