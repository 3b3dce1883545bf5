#include "review/messages/hyperlinks.h"

#include <gtest/gtest.h>

#include "engine/gfx/text/markup.h"
#include "engine/gfx/text/tags.h"

namespace ostrel {
namespace {

// As the label reads it: "[shown words>where they lead]" for each link.
std::string AsRead(const LinkedText& text) {
    engine::TextStyle style;
    style.hasTags = true;
    const engine::MarkedText marked = engine::ReadMarkup(text.markup, style);
    std::string read;
    for (size_t i = 0; i < marked.spans.size(); ++i) {
        const size_t end = i + 1 < marked.spans.size() ? marked.spans[i + 1].first : marked.text.size();
        const std::string words = marked.text.substr(marked.spans[i].first, end - marked.spans[i].first);
        if (marked.spans[i].link < 0) {
            read += words;
            continue;
        }
        const MessageLink& link = text.links.at(std::stoul(marked.links[size_t(marked.spans[i].link)]));
        read += "[" + words + ">" + (link.kind == MessageLink::Kind::DeletedAttachment ? "" : link.target) + "]";
    }
    return read;
}

TEST(Hyperlinks, EachLinkStandsWhereItWasTypedAndLeadsWhereItSays) {
    struct Case {
        std::string text;
        NamedAttachment attachment;
        std::string read;
    };
    const std::string dots = "www." + std::string(40, '.');
    const Case cases[] = {
        {"See www.lupi.it.", {}, "See [www.lupi.it>https://www.lupi.it]."},
        {"HTTP://a.it/x (b.it/yz)", {}, "[HTTP://a.it/x>http://a.it/x] ([b.it/yz>https://b.it/yz])"},
        {"https://lupi.it/123456789", {}, "[https://lupi.it/123456789>https://lupi.it/123456789]"},
        {"https://lupi.it/1234567890", {}, "[https://lupi...t/1234567890>https://lupi.it/1234567890]"},
        {"www.a.it/b www.a.it", {}, "[www.a.it/b>https://www.a.it/b] [www.a.it>https://www.a.it]"},
        {"file:///etc/passwd", {}, "file:///etc/passwd"},
        {dots + " www.a.it", {}, dots + " [www.a.it>https://www.a.it]"},
        {"<link=\"0\"><b>x</b></link>", {}, "<link=\"0\"><b>x</b></link>"},
        {"CREST (1).pdf at www.a.it",
         {"crest (1).pdf"},
         "[CREST (1).pdf>crest (1).pdf] at [www.a.it>https://www.a.it]"},
        {"www.a.pdf", {"www.a.pdf"}, "[www.a.pdf>www.a.pdf]"},
        {"Here a.pdf", {"a.pdf", false}, "Here [a.pdf>] DELETED"},
    };
    for (const Case& c : cases) EXPECT_EQ(AsRead(HyperlinkConvert(c.text, c.attachment)), c.read);
}

}  // namespace
}  // namespace ostrel
