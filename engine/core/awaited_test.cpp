#include "engine/core/awaited.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

enum class Choice { None, Some };
struct Record {
    std::string name;
    std::vector<int> numbers;
};

struct AwaitedTest : testing::Test {
    class Owner : public Referable {};
    Clock clock;
    RoutineScheduler scheduler{clock};
    Owner owner;
    std::string said;
    std::function<void(bool)> sayYes;
    std::function<void(Choice)> choose;
    std::function<void(std::shared_ptr<Record>)> give;
    std::function<void(std::optional<Record>)> giveCopy;

    void Frame() {
        clock.Advance(0.1);
        scheduler.Update(FramePhase::Update);
    }

    static bool IsLong(const std::string& text) { return text.size() > 3; }

    // The forms in which routines use answers. The compiler gets some expressions with co_await wrong (routine.h).
    Routine Ask(std::string name) {
        const Awaited<bool> isSure;
        sayYes = isSure.Receiver();
        if (!co_await isSure || !IsLong(name + "!")) co_return;
        said += "sure ";
        const Awaited<Choice> choice;
        choose = choice.Receiver();
        if (co_await choice == Choice::None) co_return;
        said += "chosen ";
        const Awaited<std::shared_ptr<Record>> record;
        give = record.Receiver();
        std::shared_ptr<Record> given;
        given = co_await record;
        said += given ? given->name + " " : "nothing ";
        const Awaited<std::optional<Record>> copy;
        giveCopy = copy.Receiver();
        if (const std::optional<Record> found = co_await copy) said += found->name;
    }
};

TEST_F(AwaitedTest, AnswersComeWithTheirValue) {
    scheduler.Start(&owner, Ask("Anna"));
    Frame();
    EXPECT_EQ(said, "");
    sayYes(true);
    Frame();
    choose(Choice::Some);
    Frame();
    give(std::make_shared<Record>(Record{"a record with a long name", {1, 2}}));
    Frame();
    giveCopy(Record{"another one with a long name", {3}});
    Frame();
    EXPECT_EQ(said, "sure chosen a record with a long name another one with a long name");
}

TEST_F(AwaitedTest, NobodyLeftToAnswerMeansTheDefault) {
    scheduler.Start(&owner, Ask("Anna"));
    sayYes(true);
    Frame();
    choose(Choice::Some);
    Frame();
    give = {};
    Frame();
    giveCopy = {};
    Frame();
    EXPECT_EQ(said, "sure chosen nothing ");

    const RoutineHandle refused = scheduler.Start(&owner, Ask("Anna"));
    sayYes = {};
    Frame();
    EXPECT_FALSE(refused.IsRunning());
}

TEST_F(AwaitedTest, AnAnswerMayComeAfterTheRoutineHasEnded) {
    RoutineHandle asked = scheduler.Start(&owner, Ask("Anna"));
    asked.Stop();
    Frame();
    sayYes(true);
    EXPECT_EQ(said, "");
}

}  // namespace
}  // namespace engine
