#pragma once
#include "demo/server/back_end.h"

namespace ostrel::server {

/// Talks to a back end as one user would.
struct TestClient {
    BackEnd& backEnd;
    std::string token = {};
    std::string actingFor = {};  // of an agent

    void SignIn(const std::string& user) {
        const engine::HttpMultipart form{{{"username", user}, {"password", "demo"}}};
        const std::string body = backEnd.Answer({.method = "POST", .address = "/api/login", .body = form}).body;
        token = body.size() > 2 ? body.substr(1, body.size() - 2) : "";
    }
    engine::HttpReply Send(std::string method, std::string path, std::string json = {}) const {
        engine::HttpRequest request{.method = std::move(method), .address = std::move(path)};
        if (!token.empty()) request.headers.emplace_back("Authorization", "Bearer " + token);
        if (!actingFor.empty()) request.headers.emplace_back("agent-shop-name", actingFor);
        if (!json.empty()) request.body = engine::HttpBytes{std::move(json)};
        return backEnd.Answer(std::move(request));
    }
    engine::HttpReply Get(std::string path) const { return Send("GET", std::move(path)); }
    engine::HttpReply Post(std::string path, std::string json) const {
        return Send("POST", std::move(path), std::move(json));
    }
};

}  // namespace ostrel::server
