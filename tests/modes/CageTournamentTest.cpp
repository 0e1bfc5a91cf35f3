// Cage tournaments on a fast clock, and what a place at the end of an event pays.
#include "modes/PlayerOfEvents.h"
#include "modes/story/eStatus.h"
#include "modes/versus/VexholdProgressionData.h"
#include "player/inbox/PlayerInbox.h"
#include "roster/CharacterDetails.h"
#include "roster/StarterRoster.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "services/utilities/ServiceSettings.h"

#include <set>

using enum eVexholdPhases;
using enum eVexholdPlayerChoice;

namespace {

constexpr int64_t minute = 60;

class CageTournament : public PlayerOfEvents
{
protected:
    CageTournament()
    {
        StarterRoster();
        GameVariables::Instance().Load();
        Player().m_wallet.Initialize();
        game.Make<PlayerInbox>();
        now = 1'760'000'000;
        Begin();
    }

    void FillCalendar(LeagueSource& source) override { source.calendar.Load(); }
    std::shared_ptr<VexholdProgressionData> Cage() const
    {
        return VexholdProgressionData::Of(manager->GetEventWRTLeagueID(league));
    }
    /// Goes to one second after the beginning of that phase. With the phase Selection, a new tournament begins, and
    /// `league` becomes its id.
    void GoTo(eVexholdPhases phase)
    {
        const auto enter = [&] { league = VexholdProgressionData::FindForPlayer()->league->id; };
        if (phase == Selection) enter();
        while (Cage()->CurrentPhase() != phase) {
            now = Cage()->EndOf(Cage()->CurrentPhase()) + 1;
            manager->Update(now);
            if (phase == Selection) enter();
        }
    }

    std::string league; // id of the player's tournament
};

}

TEST_F(CageTournament, EachHasOneChampionHoweverOftenTheGameIsClosed)
{
    constexpr int tournaments = 100;
    std::set<std::pair<int, int>> champions;
    for (int i = 0; i < tournaments; ++i) {
        GoTo(Selection);
        EXPECT_TRUE(Cage()->GetUserNeedsToTakeAction()) << "the player backs nobody yet, and should be asked to choose";
        for (int node = 0; node < 4; ++node) EXPECT_TRUE(Cage()->Choose(node, i % 2 ? Character1 : Character2));
        EXPECT_FALSE(Cage()->GetUserNeedsToTakeAction());
        EXPECT_FALSE(Cage()->Choose(4, Character1)) << "nobody is there yet";
        int backed = 4;
        for (const eVexholdPhases phase : {QuarterFinals, SemiFinals, Finals}) {
            GoTo(phase);
            Restart();
            if (phase == QuarterFinals)
                EXPECT_TRUE(Cage()->GetUserNeedsToTakeAction())
                    << "the player hasn't fought yet, and should be asked to";
            int playable = 0;
            for (int node = 0; node < VexholdProgressionData::nodes; ++node) {
                if (Cage()->GetChoice(node) == CanSelect) EXPECT_TRUE(Cage()->Choose(node, Character1));
                playable += Cage()->GetNodePlayable(node);
            }
            EXPECT_LE(playable, backed);
            EXPECT_EQ(VexholdProgressionData::FindForPlayer() == manager->GetEventWRTLeagueID(league), playable > 0)
                << "a player who is out should be able to enter another tournament";
            backed = playable;
        }
        GoTo(Results);
        const VexholdProgressionData::Superstar champion = Cage()->Champion();
        ASSERT_TRUE(champion);
        champions.insert({static_cast<int>(champion->m_eNames), static_cast<int>(champion->m_characterRarity)});
        now += 5 * minute;
        Restart();
        EXPECT_EQ(Cage()->Champion()->m_eNames, champion->m_eNames);
    }
    EXPECT_GT(champions.size(), 4u) << "others win, too";
}

TEST_F(CageTournament, APlayerCanAlwaysChooseAndSeesHowItEnds)
{
    for (int i = 0; i < 120; ++i) {
        now += minute / 2;
        manager->Update(now);
        GoTo(Selection);
        EXPECT_GE(Cage()->EndOf(Selection) - now, minute) << "the player should have a minute to choose";
    }
    ASSERT_TRUE(Cage()->Choose(0, Character1));
    GoTo(Results);
    const auto own = manager->GetEventWRTLeagueID(league);
    EXPECT_EQ(VexholdProgressionData::FindForPlayer(), own);
    EXPECT_TRUE(Cage()->AnnouncePhase());
    EXPECT_NE(VexholdProgressionData::FindForPlayer(), own);
}

/// A player with an account must be able to go on while the server is away.
TEST_F(CageTournament, GoesOnWithoutANetwork)
{
    ServiceSettings::backendInstead = "http://127.0.0.1:1";
    PlayerPrefsManager::SetString("QV_AM_userName", "Oak");
    GoTo(Selection);
    for (int node = 0; node < 4; ++node) EXPECT_TRUE(Cage()->Choose(node, Character2));
    for (const eVexholdPhases phase : {SemiFinals, Finals}) {
        GoTo(phase);
        int playable = 0;
        for (int node = 0; node < VexholdProgressionData::nodes; ++node) {
            if (Cage()->GetChoice(node) == CanSelect) EXPECT_TRUE(Cage()->Choose(node, Character2));
            playable += Cage()->GetNodePlayable(node);
        }
        EXPECT_GT(playable, 0) << EnumText(phase);
    }
    PlayerPrefsManager::DeleteKey("QV_AM_userName");
    ServiceSettings::backendInstead.clear();
}

/// A player who makes an account during a tournament must keep the wrestlers chosen before.
TEST_F(CageTournament, ANewAccountKeepsTheBackedWrestlers)
{
    ServiceSettings::backendInstead = "http://127.0.0.1:1";
    const auto backed = [&] { return std::array{Cage()->GetChoice(4), Cage()->GetChoice(5)}; };
    for (int tournaments = 60; tournaments > 0; --tournaments) {
        GoTo(Selection);
        for (int node = 0; node < 4; ++node) ASSERT_TRUE(Cage()->Choose(node, Character2));
        GoTo(QuarterFinals);
        for (int node = 0; node < 4; ++node) {
            ASSERT_TRUE(Cage()->EnterFight(node));
            Cage()->HandleLoss();
        }
        GoTo(SemiFinals);
        const auto before = backed();
        PlayerPrefsManager::SetString("QV_AM_userName", "Oak");
        EXPECT_EQ(backed(), before) << league;
        PlayerPrefsManager::DeleteKey("QV_AM_userName");
    }
    ServiceSettings::backendInstead.clear();
}

TEST_F(CageTournament, CountsWinsByTheirRoundAndTheirTime)
{
    GoTo(Selection);
    ASSERT_TRUE(Cage()->Choose(0, Character1));
    EXPECT_FALSE(Cage()->EnterFight(0)) << "the round hasn't begun";
    GoTo(QuarterFinals);
    EXPECT_FALSE(Cage()->EnterFight(1)) << "the player backs nobody in this fight";
    ASSERT_TRUE(Cage()->EnterFight(0));
    EXPECT_EQ(Cage()->ScoreFor(true, 87.0f), 10'913.0);
    EXPECT_EQ(Cage()->ScoreFor(false, 87.0f), 500.0);
    now = Cage()->EndOf(QuarterFinals) - minute + 1;
    EXPECT_FALSE(Cage()->EnterFight(0)) << "it might not end in time";
    GoTo(SemiFinals);
    EXPECT_EQ(Cage()->ScoreFor(true, 87.0f), 0.0) << "it came too late";
}

TEST_F(CageTournament, TellsWhatBecameOfEachTry)
{
    using enum eFightAttemptState;
    const auto tries = [&] {
        return std::array{Cage()->GetAttempt(0, 0), Cage()->GetAttempt(0, 1), Cage()->GetAttempt(0, 2)};
    };
    GoTo(Selection);
    ASSERT_TRUE(Cage()->Choose(0, Character1));
    GoTo(QuarterFinals);
    EXPECT_EQ(tries(), (std::array{Current, isAvailable, isAvailable}));
    Player().m_inventory->m_ItemsInventory.Add({eItemCategory::VH_TOKEN}, 1);
    ASSERT_TRUE(Cage()->EnterFight(0));
    Cage()->HandleLoss();
    EXPECT_EQ(tries(), (std::array{Lost, Current, isAvailable}));
    ASSERT_TRUE(Cage()->EnterFight(0));
    Cage()->HandleLoss();
    EXPECT_EQ(tries(), (std::array{Lost, Lost, Current}));
    GoTo(SemiFinals);
    EXPECT_EQ(tries(), (std::array{Lost, Lost, UnAvailable}));
}

TEST_F(CageTournament, TheOneWithMoreWinsGoesOn)
{
    EXPECT_EQ(NodeWinner::Of(30, 10).Winner, Character1);
    EXPECT_EQ(NodeWinner::Of(30, 10).Char1WinRate, 75.0);
    EXPECT_EQ(NodeWinner::Of(1, 2).Char1WinRate, 33.33);
    EXPECT_EQ(NodeWinner::Of(1, 2).Char2WinRate, 66.67);
    EXPECT_EQ(NodeWinner::Of(0, 0).Winner, Character2);
}

TEST_F(CageTournament, APlaceIsPaidOnceIntoTheInbox)
{
    GoTo(Selection);
    const EventManager::EventPtr event = VexholdProgressionData::FindForPlayer();
    ASSERT_TRUE(manager->SelectEvent(event));
    ASSERT_TRUE(manager->SubmitScore(*event, 1'000'000.0));
    const size_t before = PlayerInbox::Current().GetMessages().size();
    now = event->league->endTimeStamp + minute;
    Restart();
    EXPECT_EQ(PlayerInbox::Current().GetMessages().size(), before + 1);
    now += 24 * 60 * minute;
    Restart();
    manager->Update(now);
    EXPECT_EQ(PlayerInbox::Current().GetMessages().size(), before + 1);
}

TEST_F(CageTournament, IsForEightWhoCanAllMeet)
{
    const auto isOpenTo = [](const std::string& last) {
        Json extra = Json::Object();
        Json& names = extra.Set("superstars", Json::List());
        for (const char* name : {"Titan", "Falcon", "Baker", "Oak", "Polar", "Walrus", "Anvil"})
            names.Add(std::string(name) + "|STAR_3");
        if (!last.empty()) names.Add(last);
        return static_cast<bool>(VexholdProgressionData::ReadSuperstars(extra));
    };
    EXPECT_TRUE(isOpenTo("Ray|STAR_3"));
    EXPECT_FALSE(isOpenTo("Comet|STAR_3")) << "nobody could fight her";
    EXPECT_FALSE(isOpenTo("Roy|STAR_3"));
    EXPECT_FALSE(isOpenTo(""));
}
