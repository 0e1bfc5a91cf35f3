// An event with a sponsor's prizes: players who want to take part give their contact details, and all teams are alike.
#include "engine/data/Files.h"
#include "fight/flow/ModeProgression.h"
#include "game/matches/StoryRoad.h"
#include "game/online/AccountRun.h"
#include "modes/events/EventManager.h"
#include "modes/versus/VersusMode.h"
#include "screens/boards/PanelPopupEventSponsorRewards.h"
#include "screens/events/PanelPopupNewsEvent.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusMatch.h"
#include "screens/versus/PanelMenuVersusProgress.h"
#include "screens/versus/PanelPopupSponsorDetails.h"
#include "server/starters/Starters.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <filesystem>

using namespace StoryRoad;

namespace {

// Plays a sponsored event in a process of its own, then checks at the server what has arrived
// there. The game run signs up, fills in the contact form, wins a match, looks at the prizes,
// relaunches the game and loses a second match; each part needs the state that the one before has
// left. The outer test then reads the player's record, counts the requests and searches the device
// for the contact details. Hub() may only be used while the versus screen exists, since it doesn't
// check for null.
const PanelMenuVersus& Hub() { return *Scenes::FindComponent<PanelMenuVersus>(); }

// Looks the event up anew at each call, and returns null until the game has received it. The test
// therefore waits for it once before using the result.
EventManager::EventPtr Cup()
{
    for (const auto& event : EventManager::Current().GetEvents(eGameMode::PVP_EVENT, QV_LeagueStatus::Started))
        if (event->m_bSponsored) return event;
    return nullptr;
}

void Enter(const char* input, const char* text)
{
    // Typing has no target of its own, so the click has to choose the field first.
    UiPlayer::Click(*Scenes::FindComponent<PanelPopupSponsorDetails>(), input);
    UiPlayer::Type(text);
}

/// Whether the secret stands in any file of the device, including the log of its requests.
bool IsWrittenDown(const std::string& folder, const std::string& secret)
{
    // Goes through subfolders, too. A file that can't be read counts as empty and doesn't end the
    // search.
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.is_regular_file() && Text::Contains(Files::Read(file.path()).ValueOr(""), secret)) return true;
    return false;
}

}

TEST_F(AccountRun, DISABLED_WinsForASponsor)
{
    ASSERT_TRUE(SignUp("Kim"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 7;
    ASSERT_TRUE(RunFramesUntil([] { return Cup() != nullptr; }));
    for (const eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Baker})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VERSUS);
    Rest(1.5f);
    Hub().panelModesScroll->SetProgress({1.0f, 0.0f});
    // Announces the events by hand while the list is at its end. A small shift from 1.0 is
    // allowed, but a jump back to the beginning fails.
    EventManager::OnEventsAdded();
    Rest(0.5f);
    EXPECT_GT(Hub().panelModesScroll->Progress().x, 0.9f)
        << "the player is looking at the last events, and the list should stay there";
    UiPlayer::Picture("sponsor_card");
    PanelMenuVersus::OnVersusEventSelectEvent(Cup());
    Rest();
    ASSERT_TRUE(Comes<PanelPopupSponsorDetails>());
    Enter("inputName", "Kim Oak");
    UiPlayer::Click(*Shown<PanelPopupSponsorDetails>(), "buttonRegister");
    ASSERT_TRUE(Comes<PanelPopupOk>()) << "something is missing";
    Shown<PanelPopupOk>()->OnButton_Center();
    Rest();
    // The name isn't typed again: the refused form must have kept it, and the outer test expects
    // "Kim Oak" at the server.
    Enter("inputEmail", "kim@oak.example");
    Enter("inputPhone", "555 0199");
    UiPlayer::Picture("sponsor_form");
    UiPlayer::Click(*Shown<PanelPopupSponsorDetails>(), "buttonRegister");
    ASSERT_TRUE(RunFramesUntil([] { return Hub().State() == eVersusState::SELECT_TEAM; }));

    Rest(1.5f);
    CommitTeam();
    ASSERT_TRUE(RunFramesUntil([] { return Hub().State() == eVersusState::MATCH; }));
    Rest();
    UiPlayer::Picture("sponsor_match");
    // Noted before the match, to show afterwards that the win has paid no cash.
    const int64_t cash = player.m_wallet.Cash();
    UiPlayer::Click(*Hub().panelMatch, "buttonAccept");
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonMore");
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonRewards");
    ASSERT_TRUE(Comes<PanelPopupRewards>());
    Rest(0.5f);
    UiPlayer::Picture("sponsor_points");
    EXPECT_TRUE(Shown<PanelPopupRewards>()->Object().GetInChildren<PanelMenuItemObject>()) << "a win is worth points";
    CloseAll();
    FightFrom(*PanelMenuSquadSelect::Get(), true, UIManager::MenuState::VERSUS);
    EXPECT_EQ(player.m_wallet.Cash(), cash) << "the player fights for the sponsor's prizes, and should get no cash";
    const std::vector<ItemInfo> shown = ModeProgression::outcome.Items();
    // Must be an ASSERT, since front() below needs an item.
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(shown.front().Item, eItemCategory::SPONSORED_EV_POINTS);
    EXPECT_EQ(shown.front().Value, 100);
    // Waits, as the new score may take some frames to appear.
    EXPECT_TRUE(RunFramesUntil([] { return Cup()->Score() == 100.0; }));
    // The win must not count for the season as well. Without a season, there is nothing to
    // compare.
    EXPECT_FALSE(VersusMode::Season() && VersusMode::Season()->Score() > 0.0);
    for (const CharacterDetails* fighter : player.m_teamSystem->m_pvpEventTeam.GetCharacterListForTeam())
        EXPECT_FALSE(player.IsResting(*fighter));
    Rest(5.0f);
    UiPlayer::Picture("sponsor_won");
    CloseAll();
    UiPlayer::Click(*Hub().panelProgress, "buttonVersus");
    Rest();
    // repeats the press until the game asks the server, since it keeps recent answers for a while
    const auto asksServer = [](void (*press)()) {
        // An answer that was kept can open the prizes at once, so they are closed before the next
        // press. The loop stops while the server's answer is still on its way, which lets the
        // steps below act before it arrives.
        return RunFramesUntil([press] {
            CloseAll();
            press();
            return PanelConnecting::IsNeeded();
        });
    };
    ASSERT_TRUE(asksServer([] { PanelMenuVersus::OnVersusEventRewardsEvent(Cup()); }));
    // Leaves the screen while the answer is on its way. The wait and the rest after it give the
    // prizes time to open wrongly.
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    ASSERT_TRUE(RunFramesUntil([] { return !PanelConnecting::IsNeeded(); }));
    Rest();
    EXPECT_FALSE(Shown<PanelPopupEventSponsorRewards>())
        << "the player has left the screen, so the prizes shouldn't open there";
    ASSERT_TRUE(asksServer([] {
        PanelPopupNewsEvent::Promote(Cup(), "k_POP_NEWS_EV_INFO_1");
        UiPlayer::Click(*Shown<PanelPopupNewsEvent>(), "buttonReward");
    }));
    EXPECT_TRUE(Comes<PanelPopupEventSponsorRewards>())
        << "the prizes should open before the popup that told the player of them";
    CloseAll();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VERSUS);
    Rest(1.5f);
    PanelMenuVersus::OnVersusEventRewardsEvent(Cup());
    ASSERT_TRUE(Comes<PanelPopupEventSponsorRewards>());
    Rest(0.5f);
    UiPlayer::Picture("sponsor_prizes");
    CloseAll();

    PanelMenuVersus::OnVersusEventSelectEvent(Cup());
    Rest(1.5f);
    CommitTeam();
    ASSERT_TRUE(RunFramesUntil([] { return Hub().State() == eVersusState::MATCH; }));
    Rest();
    // Copied as text, to be compared with the opponent after the relaunch.
    const std::string opponent = Hub().ModeOpponent().oppUser->userName;
    // The save must come before the relaunch, because the waiting opponent has to be found again
    // afterwards.
    GameManager::Manager<PlayerSaveData>()->Save(true, true, false);
    GameManager::m_instance->RelaunchGame();
    ASSERT_TRUE(IsAtHomeAgain());
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VERSUS); // the servers haven't sent the event's league yet
    UiPlayer::RunFrames();
    ASSERT_TRUE(RunFramesUntil([] { return Hub().State() == eVersusState::MATCH; }))
        << "the opponent should still be waiting for the player";
    EXPECT_EQ(Hub().ModeOpponent().oppUser->userName, opponent);
    Rest();
    UiPlayer::Click(*Hub().panelMatch, "buttonAccept");
    Rest(1.5f);
    FightFrom(*PanelMenuSquadSelect::Get(), false, UIManager::MenuState::VERSUS);
    // The process ends after this test, so it waits until the result of the lost match is sent.
    // The outer test counts two score requests.
    EXPECT_TRUE(RunFramesUntil([] { return !QV_AsyncMultiplayer::IsBusy(); }));
}

TEST(SponsorEvent, TellsTheSponsorAndNobodyElse)
{
    TemporaryFolder servers, device;
    Starters::WriteLeagues(servers.Path());
    BackendServer server;
    // The server plays with the leagues that Starters writes, so the sponsored event comes from
    // there.
    const Json leagues = *Json::Parse(Files::Read(servers / "shared/leagues.json").ValueOr(""));
    server.SetLeagues(leagues);
    // Set before the process starts, as it inherits the environment, and removed before the first
    // ASSERT, so that a failure can't leave it set for later tests.
    setenv("WIRE", (device / "wire.txt").c_str(), 1);
    const int result = GameProcess("AccountRun.DISABLED_WinsForASponsor", device.Path(), server.Url("")).Wait();
    unsetenv("WIRE");
    ASSERT_EQ(result, 0);
    const Json told = server.Player("Kim")["sponsors"];
    // Guards front() below, which takes the only entry without having to know its key.
    ASSERT_EQ(told.Count(), 1u);
    const Json& cup = told.AllMembers().front().second;
    EXPECT_EQ(cup["name"].Text(), "Kim Oak");
    EXPECT_EQ(cup["email"].Text(), "kim@oak.example");
    EXPECT_EQ(cup["mob"].Text(), "555 0199");
    EXPECT_EQ(server.Requests("/qvgamesapi/setLeaguePromoScore").size(), 2u) << "a match won and one lost";
    // The win brought 100 points and the loss none, though both matches were reported.
    EXPECT_EQ(cup["score"].Text(), "100");
    EXPECT_EQ(cup["fightWinCount"].Text(), "1");
    // Without this log, the search below could succeed merely because the requests had not been
    // recorded.
    EXPECT_TRUE(Files::Exists(device / "wire.txt"));
    EXPECT_FALSE(IsWrittenDown(device.Path(), "kim@oak.example"));
}
