#pragma once

namespace engine {

class Application;

// Several programs can share one process: Current() is then the one whose turn it is, at first the newest.
void MakeCurrent(Application& application);

}  // namespace engine
