#include "demo/server/socket_server.h"

#include <gtest/gtest.h>

#include "demo/server/back_end.h"
#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"
#include "engine/net/curl_http_client.h"

namespace ostrel::server {
namespace {

using engine::HttpOutcome;
using engine::HttpReply;
using engine::HttpRequest;

HttpReply Ask(engine::HttpClient& client, HttpRequest request) {
    HttpReply answer;
    client.Send(std::move(request), [&](const HttpReply& reply) { answer = reply; });
    while (client.ActiveCalls() > 0) {
        client.Wait(1);
        client.Poll();
    }
    return answer;
}

TEST(SocketServer, GivesTheApplicationsClientTheAnswersOfTheBackEnd) {
    const engine::TemporaryFolder folder;
    const std::string large(3'000'000, 'x');
    ASSERT_TRUE(engine::WriteFileAtomically(folder / "pkgs/a.json", "\"http://127.0.0.1:8080/x\""));
    ASSERT_TRUE(engine::WriteFileAtomically(folder / "pkgs/large.bundle", large));
    BackEnd backEnd({.content = folder.Path()});
    SocketServer server(backEnd, 0);
    engine::CurlHttpClient client;
    const std::string base = server.Address();

    EXPECT_EQ(Ask(client, {.address = base + "/pkgs//a.json"}).body, '"' + base + "/x\"");
    EXPECT_EQ(Ask(client, {.address = base + "/pkgs/large.bundle"}).body, large);
    const HttpReply head = Ask(client, {.method = "HEAD", .address = base + "/pkgs/large.bundle"});
    EXPECT_EQ(head.Header("Content-Length"), "3000000");
    EXPECT_EQ(Ask(client, {.address = base + "/pkgs/missing"}).status, 404);

    const engine::HttpMultipart form{{{"username", "anna.shop"}, {"password", "demo"}}};
    const HttpReply signedIn = Ask(client, {.method = "POST", .address = base + "/api/login", .body = form});
    ASSERT_EQ(signedIn.status, 200);
    const std::string token = signedIn.body.substr(1, signedIn.body.size() - 2);
    const HttpReply role =
        Ask(client, {.address = base + "/api/role", .headers = {{"Authorization", "Bearer " + token}}});
    EXPECT_EQ(role.status, 200);

    const engine::HttpBytes event{"{}"};
    const HttpRequest report{.method = "POST", .address = base + "/analytics/mp/collect?api_secret=x", .body = event};
    EXPECT_EQ(Ask(client, report).status, 204);
    std::filesystem::resize_file(folder / "pkgs/large.bundle", 65 << 20);
    const engine::HttpFile tooLarge{folder / "pkgs/large.bundle", "application/json"};
    EXPECT_FALSE(Ask(client, {.method = "POST", .address = base + "/sync/PutSave", .body = tooLarge}).Succeeded());

    const engine::HttpBytes fault{R"({"path":"/pkgs","cut":true})"};
    Ask(client, {.method = "POST", .address = base + "/control/fault", .body = fault});
    EXPECT_EQ(Ask(client, {.address = base + "/pkgs/a.json"}).outcome, HttpOutcome::ConnectionError);

    BackEnd second({});
    EXPECT_THROW(SocketServer(second, std::stoi(base.substr(base.rfind(':') + 1))), std::runtime_error);
}

}  // namespace
}  // namespace ostrel::server
