// An alliance's event, and what its feed says of it.
#include "social/alliance/EventPhases.h"
#include "backend/LeagueSource.h"
#include "core/balancing/GameVariables.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "support/ClanPlayers.h"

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
        GameManager::m_instance = nullptr;
        GameVariables::Instance() = {};
    }
    static void Poll()
    {
        Hear(Backend::OnClanActivitiesReceived, [] { Manager().FetchNextClanActivities({}); });
    }
    static std::string Told()
    {
        std::string told;
        for (const auto& activity : Clan().activities.GetActivities(ActivityType::CLAN_CUSTOM_MSG))
            told += activity->As<QV_ClanActivityCustomMessage>()->tag + " ";
        return told;
    }
    GameManager game;
};

TEST_F(EventOfAlliance, IsToldOnceForEachPart)
{
    Play("Oak");
    Found("Forest");
    LeagueSource& source = game.Make<LeagueSource>();
    Json entry = *Json::Parse(R"({"id": "Siege", "everyHours": 48, "lastsHours": 24, "name": "The Siege",
        "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}],
                    "custom": [{"mode": "ALLIANCE_EVENT", "subMode": "COOP", "missionData": ""}]}})");
    entry.Set("first", GameManager::TimeInSeconds() - 15 * 3600); // in its second half
    source.SetCalendar(Json::Items{entry});
    game.Make<EventManager>(source).Update(GameManager::TimeInSeconds());
    ASSERT_EQ(EventManager::Current().GetEvents(eGameMode::ALLIANCE_EVENT, QV_LeagueStatus::Started).size(), 1u);

    EventPhases phases;
    const Connection announces = Backend::OnClanActivitiesReceived.Connect([&](auto&&...) { phases.Announce(); });
    EXPECT_TRUE(RunFramesUntil([] { return Poll(), Told() == "5~Siege_0 "; }));
    for (int again = 0; again < 3; ++again) Poll();
    EXPECT_EQ(Told(), "5~Siege_0 ");
}
