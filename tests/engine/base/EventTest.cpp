/*
 * Changes an event's handlers, or destroys the event, while it is being raised, and checks who is
 * still called. Lists and counters captured by the handlers record the calls. The last test ties
 * handlers to an owner's lifetime instead of to a connection held by hand.
 */
#include "engine/base/Event.h"

#include "engine/base/Connections.h"
#include "support/Mishaps.h"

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
        // A handler that joins during a raise is first called by the next one, so "late" is
        // missing from the first list.
        late = event.Connect([&](int) { calls.push_back("late"); });
    });
    second = event.Connect([&](int) { calls.push_back("second"); });
    third = event.Connect([&](int) {
        calls.push_back("third");
        third.Disconnect(); // the handler disconnects itself; its captures must exist until it returns
        calls.push_back("third again");
    });
    event.Raise(1);
    EXPECT_THAT(calls, ElementsAre("first", "third", "third again"));
    calls.clear();
    // Without this, the second raise would call the first handler again, and it would connect
    // "late" anew.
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
    // The text belongs to the handler itself. It is read after the event is gone, so the running
    // handler must outlive its event.
    Connection first = event->Connect([&, text = std::string(100, 'x')] {
        event.reset();
        calls += static_cast<int>(text.size());
    });
    Connection second = event->Connect([&] { calls = -1; });
    event->Raise();
    EXPECT_EQ(calls, 100);
    EXPECT_FALSE(second);
}

TEST(Event, GoesOnWhenAHandlerFails)
{
    Mishaps::Expect();
    Event<int> event;
    int heard = 0;
    // Connected first, so that the handler behind it is reached only if the exception stays inside
    // the raise.
    const Connection careless = event.Connect([](int) { throw std::out_of_range("no such wrestler"); });
    const Connection behind = event.Connect([&](int number) { heard += number; });
    event.Raise(3);
    EXPECT_EQ(heard, 3);
}

TEST(Connections, ReachTheirOwnerOnlyWhileItLives)
{
    struct Screen : Tracked
    {
        int total = 0;
        void Add(int number) { total += number; }
    };
    Event<int> event;
    Connections connections;
    auto screen = std::make_unique<Screen>();
    connections.Add(event, screen.get(), &Screen::Add);
    // The lambda reads the screen through the unique_ptr, which is null after the reset. Bind must
    // therefore drop the later call before the lambda runs.
    std::function<void(int)> reply = Bind(screen.get(), [&](int number) { screen->total += number; });
    event.Raise(1);
    reply(2);
    EXPECT_EQ(screen->total, 3);
    screen.reset();
    event.Raise(4); // has no effect, since the screen that listened is destroyed
    reply(8);
    connections.Clear();
    EXPECT_FALSE(event.Any());
}
