#include "demo/server/pages.h"

namespace ostrel::server {

namespace {

std::string Escaped(std::string_view text) {
    std::string out;
    for (char c : text) {
        switch (c) {
            case '&':
                out += "&amp;";
                break;
            case '<':
                out += "&lt;";
                break;
            case '>':
                out += "&gt;";
                break;
            case '"':
                out += "&quot;";
                break;
            case '\'':
                out += "&#39;";
                break;
            default:
                out += c;
        }
    }
    return out;
}

HttpReply Page(std::string_view title, std::string_view text) {
    const std::string heading = Escaped(title);
    return Bytes("<!doctype html><html lang=\"en\"><head><meta charset=\"utf-8\"><title>" + heading +
                     "</title><style>body{font:18px/1.5 system-ui,sans-serif;max-width:32em;margin:15vh auto;"
                     "padding:0 1em;color:#14284b}</style></head><body><h1>" +
                     heading + "</h1><p>" + Escaped(text) + "</p></body></html>\n",
                 "text/html; charset=utf-8");
}

}  // namespace

void AddPages(Router& router) {
    router.On("GET", "portal/*", [](const Call& call) {
        return Page("Portal: " + call.places[0], "Here the brand's portal would show this save.");
    });
    router.On("GET", "shop/*",
              [](const Call& call) { return Page("Shop " + call.places[0], "Here the shop's own page would open."); });
    router.On("GET", "guide", [](const Call&) {
        return Page("Guide to kits",
                    "Choose products in the kit builder, sort them into subkits and place logos, names and numbers. "
                    "Save the kit in a team, then open the club shop from the side menu: there you say how each patch "
                    "is made, and send the kit for approval.");
    });
    router.On("GET", "reset", [](const Call&) {
        return Page("Password reset", "In this demonstration every account has the password \"demo\".");
    });
}

}  // namespace ostrel::server
