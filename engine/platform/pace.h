#pragma once

namespace engine {

// How often the window's loop makes a frame; the driver and tests step time by hand.
inline int targetFrameRate = 30;
inline constexpr bool kRunsInBackground = true;  // also without the focus

}  // namespace engine
