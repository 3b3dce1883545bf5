#include "demo/server/back_end.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "demo/server/test_client.h"
#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"

namespace ostrel::server {
namespace {

using engine::HttpReply;
using engine::HttpRequest;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

void Write(const std::string& path, std::string_view text) {
    ASSERT_TRUE(engine::WriteFileAtomically(path, text));
}

class BackEndTest : public testing::Test {
protected:
    BackEndTest() {
        Write(folder / "secret.txt", "secret");
        Write(content + "/pkgs/PlatformConfigs/ANDROID.json", R"({"PROD":{"A":"http://127.0.0.1:8080/api"}})");
        Write(content + "/pkgs/V_5_7/a b.bundle", "http://127.0.0.1:8080");
        Write(content + "/news/en.txt", "news");
        std::filesystem::create_symlink(folder / "secret.txt", content + "/pkgs/link.txt");
    }
    BackEndOptions Options() const {
        return {.content = content, .state = folder / "state", .address = "http://127.0.0.1:9"};
    }

    engine::TemporaryFolder folder;
    const std::string content = folder / "content";
};

TEST_F(BackEndTest, ServesOnlyTheContentAndNamesItself) {
    BackEnd backEnd(Options());
    const struct {
        const char* method;
        const char* address;
        int status;
        const char* body;
    } cases[] = {
        {"GET", "/pkgs//PlatformConfigs/ANDROID.json", 200, R"({"PROD":{"A":"http://127.0.0.1:9/api"}})"},
        {"GET", "http://127.0.0.1:9/pkgs//V_5_7/a%20b.bundle?0123", 200, "http://127.0.0.1:8080"},
        {"HEAD", "/pkgs/V_5_7/a%20b.bundle", 200, ""},
        {"GET", "/pkgs/PlatformConfigs", 404, ""},
        {"GET", "/pkgs/nothing.json", 404, ""},
        {"GET", "/pkgs/../../secret.txt", 404, ""},
        {"GET", "/pkgs/%2e%2e/%2e%2e/secret.txt", 404, ""},
        {"GET", "/pkgs/..%2f..%2fsecret.txt", 404, ""},
        {"GET", "/pkgs/link.txt", 404, ""},
        {"POST", "/pkgs/PlatformConfigs/ANDROID.json", 405, ""},
        {"GET", "/news/en.txt", 200, "news"},
        {"GET", "/news/BASED_ON_DEVICE.txt", 200, "news"},
        {"GET", "/news/xx.txt", 200, ""},
        {"GET", "/news/..%2f..%2fsecret.txt", 200, ""},
        {"GET", "/elsewhere", 404, ""},
    };
    for (const auto& expected : cases) {
        const HttpReply reply = backEnd.Answer({.method = expected.method, .address = expected.address});
        EXPECT_EQ(reply.status, expected.status) << expected.address;
        EXPECT_EQ(reply.body, expected.body) << expected.address;
    }
    EXPECT_EQ(backEnd.Answer({.method = "HEAD", .address = "/pkgs/V_5_7/a b.bundle"}).Header("content-length"), "21");
    EXPECT_THAT(backEnd.Answer({.address = "/portal/%3Cscript%3E"}).body, Not(HasSubstr("<script>")));
}

TEST_F(BackEndTest, LetsInWhoKnowsThePassword) {
    BackEnd backEnd(Options());
    const struct {
        const char* user;
        const char* password;
        int status;
    } cases[] = {
        {"anna.shop", "demo", 200},
        {"anna.shop", "Demo", 401},
        {"anna.shop", "", 401},
        {"nobody", "demo", 401},
        {"", "", 401},
        {"rita.refused", "demo", 401},
    };
    for (const auto& expected : cases) {
        const engine::HttpMultipart form{{{"username", expected.user}, {"password", expected.password}}};
        const HttpReply reply = backEnd.Answer({.method = "POST", .address = "/api/login", .body = form});
        EXPECT_EQ(reply.status, expected.status) << expected.user;
    }
    for (const char* path : {"/api/role", "/api/stores", "/api/recipients", "/api/clubs"}) {
        EXPECT_EQ((TestClient{backEnd}).Get(path).status, 401) << path;
        EXPECT_EQ((TestClient{backEnd, "tok-wrong"}).Get(path).status, 401) << path;
    }
}

TEST_F(BackEndTest, ShowsEachUserTheirShops) {
    BackEnd backEnd(Options());
    const struct {
        const char* user;
        const char* actingFor;
        const char* role;
        int shops, recipients, clubs;
    } cases[] = {
        {"anna.shop", "", R"([{"role_name":"shop","shop_name":"1001","firstname":"Anna")", 1, 3, 4},
        {"liam.shop", "", R"([{"role_name":"shop","shop_name":"1002")", 1, 1, 4},
        {"aldo.agent", "", R"([{"role_name":"agent","shop_name":"AG01","firstname":"Aldo")", 2, 0, 8},
        {"aldo.agent", "1002", R"([{"role_name":"agent","shop_name":"AG01","firstname":"Liam")", 2, 1, 4},
        {"aldo.agent", "Demo Sport Parma", R"([{"role_name":"agent","shop_name":"AG01","firstname":"Anna")", 2, 3, 4},
        {"lara.lab", "1002", R"([{"role_name":"ostrel_lab","shop_name":"LAB")", 2, 0, 8},
        {"nora.none", "", R"([{"role_name":"unknown")", 2, 0, 8},
    };
    const auto count = [](const std::string& text, std::string_view key) {
        int found = 0;
        for (size_t at = 0; (at = text.find(key, at)) != std::string::npos; ++at) ++found;
        return found;
    };
    for (const auto& expected : cases) {
        TestClient client{backEnd};
        client.SignIn(expected.user);
        client.actingFor = expected.actingFor;
        EXPECT_THAT(client.Get("/api/role").body, StartsWith(expected.role));
        const std::string shops = client.Get("/api/stores").body;
        EXPECT_THAT(shops, StartsWith("[[{"));
        EXPECT_EQ(count(shops, "\"shop\":"), expected.shops) << expected.user << expected.actingFor;
        const std::string recipients = client.Get("/api/recipients").body;
        EXPECT_THAT(recipients, StartsWith("{\"partners\":["));
        EXPECT_EQ(count(recipients, "company_name"), expected.recipients) << expected.user << expected.actingFor;
        EXPECT_EQ(count(client.Get("/api/clubs").body, "club_id"), expected.clubs) << expected.user;
    }
    TestClient agent{backEnd};
    agent.SignIn("aldo.agent");
    agent.actingFor = "9999";
    EXPECT_EQ(agent.Get("/api/role").status, 401) << "an agent works only for the shops of the account";
}

TEST_F(BackEndTest, RemembersAcrossARestartAndForgetsOnReset) {
    std::string token;
    {
        BackEnd backEnd(Options());
        TestClient anna{backEnd};
        anna.SignIn("anna.shop");
        token = anna.token;
        EXPECT_EQ(anna.Post("/api/visibility", R"({"list":[{"id":77,"visible":1}]})").body, R"([{"status":true}])");
        EXPECT_EQ(anna.Post("/api/visibility", R"({"list":[{"id":81,"visible":1}]})").body, R"([{"status":false}])");
        EXPECT_EQ(anna.Post("/api/visibility", R"({"list":[{"id":5,"visible":1}]})").body, R"([{"status":false}])");
    }
    BackEnd backEnd(Options());
    const TestClient anna{backEnd, token};
    constexpr auto lupi =
        R"("club_name":"Lupi","shop_name":"1001","team_url":"","test_customer_email":"","is_visible":"1")";
    EXPECT_THAT(anna.Get("/api/clubs").body, HasSubstr(lupi));
    anna.Post("/control/reset", "{}");
    EXPECT_EQ(anna.Get("/api/clubs").status, 401);
    TestClient again{backEnd};
    again.SignIn("anna.shop");
    EXPECT_THAT(again.Get("/api/clubs").body, Not(HasSubstr(lupi)));
}

TEST_F(BackEndTest, FailsWhereATestWantsIt) {
    BackEnd backEnd(Options());
    const TestClient client{backEnd};
    const auto next = [&](const std::string& fault) {
        EXPECT_EQ(client.Post("/control/fault", "{\"path\":\"/news\"," + fault + "}").status, 200);
        return client.Get("/news/en.txt");
    };
    EXPECT_EQ(next(R"("status":503,"body":"busy")").body, "busy");
    EXPECT_EQ(next(R"("drop":true)").outcome, engine::HttpOutcome::ConnectionError);
    EXPECT_EQ(next(R"("cut":true)").body, "ne");
    EXPECT_EQ(next(R"("times":2,"status":500)").status, 500);
    EXPECT_EQ(client.Get("/utils/GetDate").status, 200) << "other paths work";
    EXPECT_EQ(client.Get("/news/en.txt").status, 500);
    EXPECT_EQ(client.Get("/news/en.txt").body, "news");
    Write(content + "/news/en.txt", "newer");
    EXPECT_EQ(next(R"("repeat":true)").body, "news");
    EXPECT_EQ(client.Get("/news/en.txt").body, "newer");
}

}  // namespace
}  // namespace ostrel::server
