#pragma once

namespace ostrel {

// For what needs the services, which no longer serve a program that is too old: tells the user so, when it is.
bool RefuseIfVersionTooOld();

}  // namespace ostrel
