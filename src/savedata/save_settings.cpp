#include "savedata/save_settings.h"

namespace ostrel {

SaveSettings& SaveSettings::Current() {
    static SaveSettings settings;
    return settings;
}

}  // namespace ostrel
