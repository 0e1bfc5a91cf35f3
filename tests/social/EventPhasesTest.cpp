// An alliance's event, and the messages about it in the alliance's feed.
#include "social/alliance/EventPhases.h"
#include "backend/LeagueSource.h"
#include "core/balancing/GameVariables.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "social/alliance/AllianceMessage.h"
#include "social/events/SharedEventData.h"
#include "support/ClanPlayers.h"
#include "support/ClockAhead.h"

#include <atomic>
#include <chrono>

class EventOfAlliance : public ClanPlayers
{
protected:
    EventOfAlliance()
    {
        GameManager::m_instance = &game;
        game.Make<PlayerData>().m_XpLevels.m_CurrentXpLevel = 20;
        game.Make<PlayerProgressionData>();
        GameVariables::Instance().Load();
    }
    ~EventOfAlliance() override
    {
        // The instance points to a member of this fixture, so it has to be cleared before that
        // member is destroyed. The variables are reset for the tests that follow.
        GameManager::m_instance = nullptr;
        GameVariables::Instance() = {};
    }
    // Once HearOfSiege has connected the phases to this event, each poll also gives them a chance
    // to announce something.
    static void Poll()
    {
        Hear(Backend::OnClanActivitiesReceived, [] { Manager().clanFeed.FetchNextClanActivities({}); });
    }
    // Joins the tags of the custom messages with a space after each, so a message sent twice would
    // show up twice in the text.
    static std::string Told()
    {
        std::string told;
        for (const auto& activity : Clan().activities.GetActivities(ActivityType::CLAN_CUSTOM_MSG))
            told += activity->As<QV_ClanActivityCustomMessage>()->tag + " ";
        return told;
    }
    void BeginSiege()
    {
        LeagueSource& source = game.Make<LeagueSource>();
        Json entry = *Json::Parse(R"({"id": "Siege", "everyHours": 48, "lastsHours": 24, "name": "The Siege",
            "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}],
                        "custom": [{"mode": "ALLIANCE_EVENT", "subMode": "COOP", "missionData": ""}]}})");
        // Of its 24 hours 15 have passed, which is more than half and leaves 9.
        entry.Set("first", GameManager::TimeInSeconds() - 15 * 3600); // the event is in its second half
        source.calendar.Set(Json::Items{entry});
        game.Make<EventManager>(source).Update(GameManager::TimeInSeconds());
        ASSERT_EQ(EventManager::Current().GetEvents(eGameMode::ALLIANCE_EVENT, QV_LeagueStatus::Started).size(), 1u);
    }
    /// Starts a game whose player is in an alliance with a running event, and waits until the alliance's feed has a
    /// message about the event.
    void HearOfSiege()
    {
        Play("Oak");
        Found("Forest");
        BeginSiege();
        phases = std::make_unique<EventPhases>();
        // The handler looks up phases at each call, so a test can replace the object and keep this
        // connection.
        m_announces = Backend::OnClanActivitiesReceived.Connect([this](auto&&...) { phases->Announce(); });
        EXPECT_TRUE(RunFramesUntil([] { return Poll(), Told() == "5~Siege_0 "; }));
    }

    GameManager game;
    std::unique_ptr<EventPhases> phases;

private:
    // Declared after phases and therefore destroyed before it, as the handler uses that object.
    Connection m_announces;
};

TEST_F(EventOfAlliance, IsToldOnceForEachPart)
{
    HearOfSiege();
    for (int again = 0; again < 3; ++again) Poll();
    EXPECT_EQ(Told(), "5~Siege_0 ");
}

/// The game must not greet players with events that have ended while they were away.
TEST_F(EventOfAlliance, IsNewsOnlyWhileItRuns)
{
    HearOfSiege();
    AllianceMessage::PostSet(ActivityType::CLAN_EVENT_START, {1, 60, 2}, "Siege_0");
    AllianceMessage::Post(eAllianceActivityCustomMessageState::RANK_UP, {"1", "1", "3"});
    // Counts the activities for which IsOver gives false, which are those still worth telling.
    const auto news = [] {
        return std::ranges::count(Clan().activities.FindActivities(ActivityType::NONE, 0), false,
                                  [](const auto& activity) { return AllianceMessage::IsOver(*activity); });
    };
    const auto all = [] { return static_cast<int64_t>(Clan().activities.Count()); };
    EXPECT_TRUE(RunFramesUntil([&] { return Poll(), all() >= 4; }));
    EXPECT_EQ(news(), all());
    // The event began 15 hours ago and lasts 24, so 10 hours more put the time at 25, just past
    // its end.
    const DateTime inTheEvening = DateTime::UtcNow() + TimeSpan::FromHours(10);
    DateTime::SetClock([inTheEvening] { return inTheEvening; });
    // The game's time follows the server's answer, so it has to be asked for again before the
    // events are updated with it.
    Hear(Backend::OnCurrentTimeSuccessEvent, [] { Manager().GetCurrentTime({}); });
    EventManager::Current().Update(GameManager::TimeInSeconds());
    EXPECT_EQ(news(), all() - 2) << "neither the event nor its set";
    DateTime::SetClock({});
}

TEST_F(EventOfAlliance, NamesItsMembersAsTheyAreCalledByNow)
{
    Play("Oak");
    Found("Forest");
    AllianceMessage::Post(eAllianceActivityCustomMessageState::RANK_UP, {"1", "1", "3"});
    const auto news = [] { return Clan().activities.GetActivities(ActivityType::CLAN_CUSTOM_MSG); };
    ASSERT_TRUE(RunFramesUntil([&] { return Poll(), !news().empty(); }));
    // The member is copied and exchanged instead of changed in place. The message was received
    // while the player was called Oak, so the new name can only come from the current list of
    // members.
    const auto renamed = std::make_shared<QV_User>(*Clan().GetMember("Oak"));
    renamed->name = "Elm";
    std::ranges::replace(Clan().members, Clan().GetMember("Oak"), renamed);
    EXPECT_THAT(AllianceMessage::TextOf(*news().front()), testing::HasSubstr("Elm"));
}

/// A player comes later, when the servers have deleted the message about an event's beginning, since many others have
/// followed. The game must not send the message again.
TEST_F(EventOfAlliance, IsntToldAgainByALateMember)
{
    HearOfSiege();
    // Atomic, as the clock function may be called from another thread while the loop moves the
    // time on.
    std::atomic minutes = 0; // the servers take only some messages of each player in a minute
    SetClockAhead([&] { return 60.0 * minutes; });
    for (int rank = 0; rank < 250; ++rank) {
        AllianceMessage::Post(eAllianceActivityCustomMessageState::RANK_UP, {"1", "1", std::to_string(rank)});
        // Pauses after each 25 messages, at ranks 24, 49 and so on up to 249. Once the requests
        // are done, the clock moves on by two minutes, so ten pauses make twenty minutes.
        if (rank % 25 < 24) continue;
        EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
        minutes += 2;
    }
    // A new object remembers nothing of what the former one has announced, as in the game of a
    // player who comes later.
    phases = std::make_unique<EventPhases>();
    Play("Oak");
    Hear(Backend::OnClanActivitiesReceived, [] { Manager().clanFeed.StartClanActivityPolling({}); });
    for (int again = 0; again < 5; ++again) Poll();
    // Holds only if the first message has really left the feed and none of the polls has caused
    // another.
    EXPECT_THAT(Told(), testing::Not(testing::HasSubstr("Siege")));
    // The clock function refers to the local minutes, so the game ends and the clock is put back
    // while that variable still exists.
    End();
    DateTime::SetClock({});
}

TEST_F(EventOfAlliance, IsLookedAtAgainThoughTheServersClockIsPutBack)
{
    // Static, so the clock function needs no capture and stays valid even if it is called after
    // this test has returned.
    static std::atomic<double> skipped = 0.0;
    Time::SetClock([] {
        // The engine's time runs apart from DateTime here. It can leap ahead while the date is put
        // back, without any real waiting.
        const std::chrono::duration<double> now = std::chrono::steady_clock::now().time_since_epoch();
        return now.count() + skipped;
    });
    Play("Oak");
    Found("Forest");
    SharedEventData siege("Siege", [](const auto&) {});
    int looks = 0;
    siege.onLook = [&] { ++looks; };
    EXPECT_TRUE(RunFramesUntil([&] { return siege.Update(); }));
    EXPECT_EQ(looks, 1);
    const int64_t before = GameManager::TimeInSeconds();
    const DateTime anHourAgo = DateTime::UtcNow() - TimeSpan::FromSeconds(3600.0);
    DateTime::SetClock([anHourAgo] { return anHourAgo; });
    Hear(Backend::OnCurrentTimeSuccessEvent, [] { Manager().GetCurrentTime({}); });
    // Makes sure that the game has taken over the earlier time, as the last check would prove
    // nothing otherwise.
    EXPECT_LT(GameManager::TimeInSeconds(), before);
    // By the engine's time 45 seconds pass, enough for the next look. Measured by the server's
    // time, which has gone back an hour, it wouldn't be due yet.
    skipped = 45.0;
    siege.Update();
    EXPECT_EQ(looks, 2) << "else only in an hour";
    DateTime::SetClock({});
}
