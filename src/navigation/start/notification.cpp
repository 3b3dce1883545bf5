#include "navigation/start/notification.h"

#include "engine/core/text/numbers.h"
#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"

namespace ostrel {

namespace {

std::string WithoutComments(const std::string& document) {
    std::string kept;
    for (const std::string& line : engine::Split(document, "\n")) {
        const std::string_view text = line.ends_with('\r') ? std::string_view(line).substr(0, line.size() - 1) : line;
        if (!engine::Trim(text).starts_with('#')) kept.append(text).append("\n");
    }
    return kept;
}

std::string Attribute(const std::string& block, const std::string& name, const std::string& allowed) {
    const engine::Pattern pattern(".?<notification.*" + name + "[ ]*=[ ]*\"(" + allowed + ")\".*>");
    const auto match = pattern.Find(block);
    return match ? match->groups[1] : std::string();
}

// Lists become lines with a bullet; all other tags are those of the text renderer.
std::string ParseHtmlString(std::string text) {
    text = engine::Pattern("\\s\\s+").Replace(text, " ");
    text = engine::Pattern("<li>").Replace(text, "<margin-left=1em>•");
    text = engine::Pattern("</li>").Replace(text, "</margin>\n");
    text = engine::Pattern("<ul>").Replace(text, "\n");
    return engine::Pattern("</ul>").Replace(text, "\n");
}

std::string GetDisplayText(const Notification& item) {
    std::string text = "<size=160%><b><align=center>" + item.Title + "</align></b></size>\n";
    if (!item.Date.empty()) text += "<i><size=80%>" + item.Date + "</size></i>\n";
    return text + "\n" + ParseHtmlString(item.Text);
}

}  // namespace

std::vector<Notification> ParseNotifications(const std::string& document) {
    static const engine::Pattern kBlock(".?<notification.*>([\\s|\\S]*?)</notification>");
    static const std::string kWords = "[a-zA-Z0-9 .'!?\\/-]*";
    std::vector<Notification> items;
    for (const auto& match : kBlock.FindAll(WithoutComments(document))) {
        const std::string& block = match.groups[0];
        Notification item;
        item.ID = Attribute(block, "id", "[a-zA-Z0-9.'!?\\-]*");
        item.Title = Attribute(block, "title", kWords);
        item.Date = Attribute(block, "date", kWords);
        item.Priority = engine::ParseInt(engine::Trim(Attribute(block, "priority", "[0-9 ]*"))).value_or(0);
        std::string_view body = match.groups[1];
        while (body.starts_with('\n')) body.remove_prefix(1);
        while (body.ends_with('\n')) body.remove_suffix(1);
        item.Text = body;
        item.DisplayText = GetDisplayText(item);
        items.push_back(std::move(item));
    }
    return items;
}

}  // namespace ostrel
