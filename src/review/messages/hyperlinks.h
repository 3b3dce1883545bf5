#pragma once
#include <string>
#include <vector>

namespace ostrel {

struct MessageLink {
    enum class Kind { Web, Attachment, DeletedAttachment };
    Kind kind;
    std::string target;  // an http or https address, or the attachment's name
    bool operator==(const MessageLink&) const = default;
};

// The text of a message for a label with tags. The id of each link is its place in `links`.
struct LinkedText {
    std::string markup;
    std::vector<MessageLink> links;
};

struct NamedAttachment {
    std::string fileName;  // empty: the message has none
    bool stillExists = true;
};

// Web addresses become links, and so does the first mention of the attachment. All else shows as it was typed.
LinkedText HyperlinkConvert(const std::string& text, const NamedAttachment& attachment = {},
                            bool isOnDarkGround = false);

}  // namespace ostrel
