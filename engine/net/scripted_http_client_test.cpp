#include "engine/net/scripted_http_client.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace engine {
namespace {

using testing::ElementsAre;

TEST(ScriptedHttpClient, GivesRepliesWhenTheTestWantsThem) {
    ScriptedHttpClient client([](const HttpRequest& request) { return HttpReply::Answer(200, request.address); });
    std::vector<std::string> answers;
    auto send = [&](const std::string& address) {
        return client.Send({.address = address},
                           [&](const HttpReply& reply) { answers.push_back(reply.body + reply.error); });
    };

    send("a");
    EXPECT_TRUE(answers.empty());
    client.Enqueue(HttpReply::Answer(200, "queued"));
    client.Poll();
    EXPECT_THAT(std::exchange(answers, {}), ElementsAre("queued"));

    client.HoldReplies(true);
    send("first");
    send("second");
    send("aborted")->Abort();
    client.Poll();
    client.Release(1);
    client.Poll();
    client.ReleaseAll();
    client.Poll();
    EXPECT_THAT(std::exchange(answers, {}), ElementsAre("second", "first"));
    client.HoldReplies(false);

    client.SetDelay([](const HttpRequest& request) { return request.address == "slow" ? 3 : 1; });
    send("slow");
    send("fast");
    client.LoseReplies(1);
    for (int i = 0; i < 3; ++i) client.Poll();
    EXPECT_THAT(std::exchange(answers, {}), ElementsAre("fast", "the reply was lost"));
    EXPECT_EQ(client.Requests().back().address, "fast") << "a lost reply's request still arrived";

    client.SetOnline(false);
    send("offline");
    client.Poll();
    EXPECT_THAT(answers, ElementsAre("offline"));
    EXPECT_EQ(client.ActiveCalls(), 0);
}

}  // namespace
}  // namespace engine
