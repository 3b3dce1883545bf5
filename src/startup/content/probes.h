#pragma once
#include "engine/core/awaited.h"

// What routines ask the network before they open something.
//
//     const auto isConnected = ProbeConnection();
//     if (!co_await isConnected) co_return;
namespace ostrel {

engine::Awaited<bool> ProbeConnection();

// Asks the content server whether it has newer data than this run works with. New ones come while people work: that
// Connection::LoadedLatestVersion is true tells only of the start.
enum class ContentVersion { Unknown, Latest, Outdated };
engine::Awaited<ContentVersion> ProbeContentVersion();

}  // namespace ostrel
