#pragma once
#include "engine/core/awaited.h"

// What routines ask the network before they open something.
//
//     const auto isConnected = ProbeConnection();
//     if (!co_await isConnected) co_return;
namespace ostrel {

engine::Awaited<bool> ProbeConnection();

enum class ContentVersion { Unknown, Latest, Outdated };
engine::Awaited<ContentVersion> ProbeContentVersion();  // of this run; known without a question once it was the latest

}  // namespace ostrel
