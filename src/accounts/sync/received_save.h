#pragma once
#include <memory>
#include <string>

namespace ostrel {

class ICloudSave;
struct SaveFileInfo;

// The one gate for records from the service. Anybody can send a shop a request, without an account: what comes is a
// whole save, made by a program that need not be ours. Null, with the reason, when it cannot be used; a request then
// comes without its content, so that the shop sees and refuses it. What would harm whoever receives it is set anew. The
// rest stays as it was sent: a shop's other devices and the departments need it.
std::shared_ptr<ICloudSave> ReadReceivedSave(const std::string& reply, const SaveFileInfo& file, std::string& reason);

}  // namespace ostrel
