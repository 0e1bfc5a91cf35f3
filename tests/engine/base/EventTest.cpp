#include "engine/base/Event.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Event, HandlersMayLeaveAndJoinWhileItIsRaised)
{
    Event<int> event;
    std::vector<std::string> calls;
    Connection second, third, late;
    Connection first = event.Connect([&](int) {
        calls.push_back("first");
        second.Disconnect();
        late = event.Connect([&](int) { calls.push_back("late"); });
    });
    second = event.Connect([&](int) { calls.push_back("second"); });
    third = event.Connect([&](int) {
        calls.push_back("third");
        third.Disconnect(); // leaves its own handler, whose captures must live on until it returns
        calls.push_back("third again");
    });
    event.Raise(1);
    EXPECT_THAT(calls, ElementsAre("first", "third", "third again"));
    calls.clear();
    first.Disconnect();
    event.Raise(2);
    EXPECT_THAT(calls, ElementsAre("late"));
    late = {};
    EXPECT_FALSE(event.Any());
}

TEST(Event, MayBeDestroyedByItsOwnHandler)
{
    auto event = std::make_unique<Event<>>();
    int calls = 0;
    Connection first = event->Connect([&, text = std::string(100, 'x')] {
        event.reset();
        calls += static_cast<int>(text.size());
    });
    Connection second = event->Connect([&] { calls = -1; });
    event->Raise();
    EXPECT_EQ(calls, 100);
    EXPECT_FALSE(second);
}
