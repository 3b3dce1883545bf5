#pragma once
#include <vector>

#include "savedata/base/save_message_history.h"

namespace ostrel {

class SavedataBase;

// Each attachment once, with the latest message that names it, in the order of the thread; then those that no message
// names. `AttachmentFileName` is the stored name here, whichever of the two the message has.
std::vector<MessageEntry> ListAttachments(const SavedataBase& save);

}  // namespace ostrel
