#pragma once
#include "engine/core/awaited.h"

// What routines ask the network before they open something.
//
//     const auto isConnected = ProbeConnection();
//     co_await isConnected.Arrival();
namespace ostrel {

engine::Awaited<bool> ProbeConnection();

enum class ContentVersion { Unknown, Latest, Outdated };
engine::Awaited<ContentVersion> ProbeContentVersion();  // of this run; known without a question once it was the latest

}  // namespace ostrel
