#include "startup/launch/loading_screen_behaviour.h"

#include "foundation/text_catalog.h"

namespace ostrel {

void LoadingScreenBehaviour::OnStart() {
    Start(CountDots());
}

engine::Routine LoadingScreenBehaviour::CountDots() {
    while (true) {
        for (const char* dots : {".", "..", "..."}) {
            loadingText->SetText(TextOf("LOADING") + dots);
            co_await engine::Seconds(0.4);
        }
    }
}

}  // namespace ostrel
