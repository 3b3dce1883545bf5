#include "engine/net/http_wait.h"

#include <gtest/gtest.h>

#include "engine/core/world.h"
#include "engine/net/scripted_http_client.h"

namespace engine {
namespace {

TEST(HttpWait, GivesARoutineTheReplyInTheFrameInWhichItComes) {
    ScriptedHttpClient client([](const HttpRequest& request) { return HttpReply::Answer(200, request.address); });
    World world;
    auto polling = world.At(FrameStep::Deliver, [&] { client.Poll(); });
    std::string seen;
    std::shared_ptr<HttpCall> call;
    auto fetchTwo = [&]() -> Routine {
        HttpRequest first{.address = "one"};
        const HttpReply reply = co_await ReplyTo(client, std::move(first));
        seen += reply.body;
        HttpRequest second{.address = "two"};
        seen += (co_await ReplyTo(client, std::move(second), &call)).body;
    };
    auto routine = world.Routines().Start(&world.Root(), fetchTwo);
    EXPECT_EQ(client.ActiveCalls(), 1);
    world.Step(0.03);
    EXPECT_EQ(seen, "one");
    ASSERT_TRUE(call && call->IsRunning());
    routine.Stop();
    world.Step(0.03);
    EXPECT_EQ(client.Requests().size(), 2u) << "the request outlives its routine";
    EXPECT_EQ(seen, "one");
}

}  // namespace
}  // namespace engine
