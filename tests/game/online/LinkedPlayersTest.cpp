// A match between two players, each in a separate game: from the menu into the ring, to the results and back.
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Texts.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/ArenaEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/flow/Reversals.h"
#include "fight/hud/PanelGamePauseNew.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerObject.h"
#include "fight/hud/results/ResultsScreen.h"
#include "game/DeveloperView.h"
#include "game/online/AccountRun.h"
#include "game/online/Sights.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpLockstepSynthetic.h"
#include "localmp/lockstep/LocalMpRollback.h"
#include "localmp/notices/PanelPopupMultiplayerStatus.h"
#include "localmp/session/LocalMpLockstepCapability.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/LocalMpSessionRuntime.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/transports/LocalTransportFactory.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelPopupEnergyInfo.h"
#include "screens/localmp/LocalMpLobby.h"
#include "screens/localmp/PanelMenuMultiplayerHostJoin.h"
#include "screens/localmp/PanelPopupJoinRequests.h"
#include "screens/localmp/PanelPopupSelectDeviceObject.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/PanelMenuSquadSelectVersusObject.h"
#include "screens/team/SelectVersusInfo.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "social/alliance/AllianceManager.h"
#include "support/Dice.h"
#include "support/Hears.h"
#include "support/WildHands.h"
#include "support/links/BadRoad.h"
#include "support/links/SecondPlayer.h"
#include "support/links/Turns.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"

#include <cmath>
#include <gmock/gmock.h>
#include <unistd.h>

namespace {

using Outcome = LocalMpMatchContext::FightOutcome;

// Both players run the same test body, each in a process of its own. The host's process has no
// message, starts the joiner's from Meet and passes it a port and a file name; the joiner leaves
// its findings in that file, and the host compares them once the joiner has ended. A test that
// needs no second game uses guest instead, a bare session in this process.
class LinkedPlayers : public AccountRun
{
protected:
    LinkedPlayers() { Time::SetClock(Time::UnscaledNow); }
    void SetUp() override { GameTest::SetUp(); } // starts no match yet, since each test does this in its own way

    /// Runs one frame. The host's frames all have one step of the fight, but some of the joiner's have none, and others
    /// two.
    void RunFrame()
    {
        // The three lengths add up to 3.0 steps in three frames, so the joiner keeps pace with the
        // host on average. The sum of the time goes 1.0, 1.3, 3.0, which makes one step due in the
        // first frame, none in the second and two in the third.
        constexpr float lengths[] = {1.0f, 0.3f, 1.7f}; // lengths of the joiner's frames, in steps of the fight
        if (isHost) return UiPlayer::RunFrames();
        Loop::Frame(Time::FixedDelta() * lengths[m_frames++ % std::size(lengths)]);
    }

    // Runs frames until the condition holds or the time is up, and tells whether it held. The
    // condition is checked before the first frame, and once more for the result after it has held.
    // A condition that acts, or that may stop holding at once, has to bear this second call.
    template <class Holds> bool PassUntil(Holds holds, double seconds)
    {
        // The limit is in real time, since the other player's process doesn't wait for the frames
        // of this one.
        const double end = Time::RealSinceStart() + seconds;
        while (!holds() && Time::RealSinceStart() < end) {
            RunFrame();
            // The time of the air is set before the road passes anything on, so that both the road
            // and a silence set relative to air.now go by the time of this frame.
            air.now = Time::RealSinceStart();
            if (road) road->Pass();
            // The guest has no game around it that would tick it, so it lives only as long as the
            // test passes time here.
            if (guest) guest->Tick(Time::UnscaledDelta());
            turns.Pass();
        }
        return holds();
    }
    // The condition never holds, so the whole time passes. Road, guest and turns go on meanwhile,
    // which is why tests wait with this and not with a plain sleep.
    void Pass(double seconds)
    {
        PassUntil([] { return false; }, seconds);
    }

    /// Installs a pack of content with stronger moves, which the other player doesn't have.
    void LoadPack() const
    {
        const std::string moves = "16_MoveAssets/";
        for (const std::string& file : Files::ListDeep("content/" + moves)) {
            const std::string text = Files::Read("content/" + moves + file).ValueOr("");
            // The replacement puts a 9 in front of the digits that follow, so a damage of 12
            // becomes 912. The text after the key stays as it is.
            const std::string stronger = Text::Replace(text, R"("damageOnHit": )", R"("damageOnHit": 9)");
            // Files without such a damage stay equal and aren't written, so the pack holds nothing
            // but changed moves. A failed write leaves this helper only; the caller goes on, with
            // the failure noted.
            if (stronger != text) ASSERT_TRUE(Files::Write(folder / "pack/" + moves + file, stronger));
        }
        Resources::AddRoot(folder / "pack");
    }

    /// Gives this player progress that the other one doesn't have. In the match, it must have the same effect on both
    /// devices, or none.
    void ComeFar() const
    {
        LoadPack();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 40;
        // The points have to be there before the upgrade below can use them, and the assertion
        // shows if it was refused.
        TalentTreeManager::Current().AddTalentPoints(30);
        ASSERT_TRUE(TalentTreeManager::Current().UpgradeTalent(eTalentType::INCREASE_ATTACK_DAMAGE, 0, 3));
        // WhatMustStay records this very rate. Meet calls ComeFar before it takes that record, so
        // the doubled rate is the one that has to survive the match.
        GameVariables::Instance().GameplayVariables.m_fillRatePlayer *= 2.0f;
        // This player's server has newer tables, which the other player doesn't have yet.
        for (const auto& [key, original] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
            const_cast<CharacterDetails&>(*original).m_MinHealth *= 1.5f;
    }

    /// What the screen before the fight says of both fighters, player 1 first.
    std::string ShownBefore() const
    {
        // Nothing here checks for a missing screen. GoOn calls this only while the screen is
        // active and no longer in transition.
        const PanelMenuSquadSelectVersusObject& versus = *PanelMenuSquadSelect::Get()->versusObj;
        std::string texts[2];
        // The index turns "own and opponent" into "player 1 and player 2". For the host, its own
        // side gives true != true, so 0, and the opponent 1. For the joiner, its own side gives
        // true != false, so 1, and the opponent 0. Both games thus build the same text.
        for (const Ref<SelectVersusInfo>& info : {versus.infoPlayer, versus.infoOpponent})
            texts[(info == versus.infoPlayer) != isHost] = info->labelHealth->Text() + " " + info->labelRating->Text();
        return texts[0] + ", " + texts[1];
    }

    // Gives taps, swipes and charges the same damage. It writes to the game's shared variables, so
    // a test uses it through changeNumbers, which Meet runs before the lobby opens.
    static void SetBlows(float damage)
    {
        CARD_DAMAGE_DATA& damages = GameVariables::Instance().CardDamageVariables;
        damages.DAMAGE_TAP = damages.DAMAGE_SWIPE = damages.DAMAGE_CHARGE = damage;
    }

    // Fits changeNumbers, a plain function pointer, because it is static. Meet calls it on the
    // host alone, and the joiner's fight has to follow those numbers.
    static void MakeItShort()
    {
        SetBlows(4.0f);
        GameVariables::Instance().GameplayVariables.PIN_HEALTH_WIN = 0.5f;
    }

    /// Both wrestlers' health as the bars show it, player 1's first.
    std::string ShownHealth() const
    {
        const PanelGamePlayer& hud = *Scenes::FindComponent<PanelGamePlayer>(true);
        // The bars are stored as own and opponent, and the indices below put player 1 first. The
        // host reads sides[0] and then sides[1], the joiner sides[1] and then sides[0]. Health of
        // a half and of nothing gives "0.50:0.00" in both games.
        const PanelGamePlayerObject* sides[] = {hud.playerObj.Get(), hud.opponentObj.Get()};
        return Text::Format("{0:0.00}:{1:0.00}", sides[!isHost]->barHealth->Value(), sides[isHost]->barHealth->Value());
    }

    /// A strong wrestler, whose specials darken the hall. Each of the two games chooses its own.
    static LocalMpProtocol::FighterSpec OneOfTheBest()
    {
        // Repeats until a wrestler is found, so at least one of the three rarities must have a
        // male one. A rarity without any leaves the character negative, and the dice choose a
        // rarity again.
        std::mt19937 dice = NewDice();
        LocalMpProtocol::FighterSpec spec;
        while (spec.character < 0) {
            // Within the rarity, the first male wrestler is taken, and each later one replaces the
            // choice with a chance of 1 in 4. With three candidates, the first stays in 9 of 16
            // cases, the second in 3 and the third in 4.
            const eRarity rarity = std::array{eRarity::STAR_5, eRarity::STAR_6, eRarity::STAR_7}[dice() % 3];
            for (const CharacterDetails* one :
                 Warehouse::Current().m_CharMasterCollection.GetCharactersByRarity(rarity, false))
                if (one->m_IsMale && (spec.character < 0 || dice() % 4 == 0))
                    spec.character = static_cast<int>(one->m_eNames), spec.rarity = static_cast<int>(rarity);
        }
        return spec;
    }

    /// Chooses a wrestler and gets ready without the screens, which only offer the player's own wrestlers.
    void PickWithoutScreens()
    {
        using enum LocalMpSessionState;
        // In other states there is nothing to choose yet, or the match has already gone on. GoOn
        // calls this again and again, so each call does at most one step.
        if (session->State() != Connected && session->State() != ReadyCheck) return;
        // Locking and getting ready take separate calls, because a player can be ready only after
        // both have locked their wrestlers.
        if (!session->Local().isCharacterLocked) return session->SetCharacterLocked();
        if (session->Remote().isCharacterLocked && !session->Local().isReady) session->SetReady(true);
    }

    /// Presses the button if the screen is shown and ready.
    template <class Screen> static void Press(const Screen* shown, const char* button)
    {
        if (Scenes::FindComponent<PanelConnecting>()) return; // nothing can be pressed, since this covers all buttons
        // A missing screen is simply skipped, so callers can pass on what a search returns without
        // a check. The same goes for a screen that is still moving or doesn't show the button; a
        // later frame tries again.
        if (shown && shown->GetActive() && !shown->GetInTransition() && UiPlayer::IsShown(*shown, button))
            UiPlayer::Click(*shown, button);
    }

    /// Answers whatever the lobby asks. The joiner chooses again when the host is ready, so the host has to confirm
    /// once more.
    void GoOn()
    {
        // Nothing is answered while the loading screen is shown.
        const Ref<PanelBase>& loading = UIManager::GetInstance()->_pnlLoading;
        if (loading && loading->GetActive()) return;
        const auto requests = Scenes::FindComponent<PanelPopupJoinRequests>();
        // The popup can be there before it lists a device. Without an entry there is nobody to
        // accept, so the press waits for one.
        if (requests && Scenes::FindComponent<PanelPopupSelectDeviceObject>()) Press(requests, "objButtonConnect");
        Press(Scenes::FindComponent<PanelPopupMultiplayerStatus>(), "objButtonYes");
        // The two questions above are answered first, since any popup that is still active ends
        // this call. Otherwise, the test would press buttons that lie beneath it.
        if (PopupManager::GetInstance()->GetPopupActive()) return;
        if (isAnybody) return PickWithoutScreens();
        Press(PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
        const auto* prefight = PanelMenuSquadSelect::Get();
        // Renewed in each call while the screen is ready, so what remains is the last state before
        // the fight, after the joiner has chosen again.
        if (prefight && prefight->GetActive() && !prefight->GetInTransition()) shown = ShownBefore();
        // The host presses whenever the button is offered, so it also confirms the second time.
        // The joiner comes through here only after it has chosen again.
        if (isHost || hasPickedAgain) return Press(prefight, "buttonFight");
        // Until the host is ready, the joiner does nothing here. The call that first sees it ready
        // takes back the joiner's choice; later calls choose the team again above and then press
        // the button.
        hasPickedAgain = session->Remote().isReady;
        if (hasPickedAgain) session->SetCharacterUnlocked();
    }

    /// The port for the other player: the host's own, or that of the slow link in front of it.
    uint16_t PortForOther()
    {
        const uint16_t port = session->Info().HostConnectPort;
        // The delay alone decides whether there is a slow link. Weather with losses but no delay
        // would have no effect, so a test that wants losses must set a delay too, and do so before
        // Meet.
        if (air.weather.delaySeconds <= 0.0) return port;
        // The road belongs to the host's process. It listens on a port of its own and leads to the
        // session's port, so the joiner needs no knowledge of it.
        road.emplace(air, port);
        return road->Port();
    }

    // Leaves session unset if the lobby doesn't come. An assertion ends only the function it
    // stands in, so callers must check HasFatalFailure before they use session.
    void OpenLobby()
    {
        PanelMenuMultiplayerHostJoin::Show(eMultiplayerConnectionType::WIFI);
        ASSERT_TRUE(PassUntil(LocalMpLobby::Get, 10.0));
        session = LocalMpSessionRuntime::Current();
    }

    /// Hosts a match in the lobby. If the device has no network, the lobby first asks whether to host nevertheless.
    void HostInLobby()
    {
        LocalMpLobby::Get()->Host();
        // The question may come some frames later or not at all, so it is answered within the
        // wait, until the session is really hosting and has a port.
        const auto isHosting = [&] {
            Press(Scenes::FindComponent<PanelPopupMultiplayerStatus>(), "objButtonYes");
            return session->State() == LocalMpSessionState::Hosting;
        };
        ASSERT_TRUE(PassUntil(isHosting, 10.0));
    }

    /// Hosts a match for a guest in this process, who has no screens.
    void HostGuest()
    {
        // A test may have started the game already, for example to sign up an account first.
        // Starting it again would spoil that.
        if (!GameManager::m_instance) StartGame();
        OpenLobby();
        if (HasFatalFailure()) return;
        HostInLobby();
        if (HasFatalFailure()) return;
        // The guest is a second session with a transport of its own. It connects straight to the
        // host's port, without a road, and PassUntil ticks it.
        guest.emplace(LocalTransportFactory::Create());
        ASSERT_TRUE(guest->JoinAddress("127.0.0.1", session->Info().HostConnectPort));
    }
    /// Waits until each player sees the opponent.
    void MeetGuest()
    {
        HostGuest();
        if (HasFatalFailure()) return;
        // GoOn leads the host through the lobby, but is no longer called once the screen before
        // the fight is active. It would press the button to fight, and the tests want this screen
        // untouched.
        const auto isMet = [&] {
            // The guest has no screens to choose on, so it locks its wrestler as soon as it is
            // connected.
            if (guest->State() == LocalMpSessionState::Connected && !guest->Local().isCharacterLocked)
                guest->SetCharacterLocked();
            const auto* prefight = PanelMenuSquadSelect::Get();
            if (prefight && prefight->GetActive()) return !prefight->GetInTransition();
            GoOn();
            return false;
        };
        ASSERT_TRUE(PassUntil(isMet, 60.0)) << session->Info().StatusMessage;
    }

    /// Starts the game, and waits until both players have chosen a wrestler and their fight loads.
    void Meet()
    {
        StartGame();
        // Both changes come before the record below, so that a match has to preserve the changed
        // values and not the usual ones. They also come before the lobby opens, where the players
        // exchange what they need.
        if (!isHost) ComeFar();
        if (isHost && changeNumbers) changeNumbers();
        before = WhatMustStay();
        // The session asks this hook for the wrestler of its own player. Both processes set it, so
        // two different wrestlers may meet.
        if (isAnybody) LocalMpSessionService::ResolveLocalFighter = [](bool) { return OneOfTheBest(); };
        // Lets the computer play. A test that wants to press buttons itself switches this off
        // after Meet.
        LocalMpLockstepSynthetic::IsWanted = true;
        OpenLobby();
        if (HasFatalFailure()) return;
        if (isHost)
            LocalMpLobby::Get()->Host();
        else
            LocalMpLobby::Get()->JoinAddress("127.0.0.1", static_cast<uint16_t>(*Text::ToInt(told.at(0))));
        const auto isInMatch = [&] {
            GoOn();
            // The joiner's process can start only when the session is hosting, since its port
            // isn't known before. The check of other keeps this from happening again in the next
            // frames.
            if (isHost && !other && session->State() == LocalMpSessionState::Hosting) {
                // Comes before the joiner exists, so the condition has to cope with an empty
                // other.
                turns.Expect([this] { return other && other->HasEnded(); });
                // The message is the port and the file, with a space between them, such as "40000
                // /tmp/a/match". The joiner splits it at spaces, so the path must not contain any.
                other.emplace(std::to_string(PortForOther()) + " " + file);
            }
            return session->State() == LocalMpSessionState::InMatch;
        };
        // InMatch means that the players have agreed, not that the fight runs. Tests about the
        // loading of a fight stop here, the others use Begin.
        ASSERT_TRUE(PassUntil(isInMatch, 60.0)) << session->Info().StatusMessage;
    }

    /// Goes from the lobby into the ring, where the computer plays for both.
    void Begin() override
    {
        Meet();
        if (HasFatalFailure()) return;
        // Loading takes part of this wait, and both games have to finish it before the fight is
        // live, hence the generous limit.
        ASSERT_TRUE(PassUntil([] { return LocalMpMatchContext::FightIsLive; }, 100.0)) << session->Info().StatusMessage;
    }

    // The name of the wrestler's model as this game shows it, so that two processes can compare it
    // as text.
    static std::string LookOf(int player)
    {
        return KRN::GetControlsScript(player)->m_CharacterDetailsRef->GetCharacterPrefab(true);
    }

    /// Everything that a match between two devices must leave unchanged: the variables that balance fights, and the
    /// save. The save's tasks are left out, since they count the match.
    static std::map<std::string, std::string> WhatMustStay()
    {
        auto& save = *GameManager::Manager<PlayerSaveData>();
        // Saving first brings the sections up to date. Without it, the comparison could use an old
        // state and miss a change.
        save.Save(true, false, true);
        std::map<std::string, std::string> sections;
        // Each section is kept as text under its own key, so a failed comparison names the section
        // that has changed.
        for (const auto& [key, value] : save.Data().AllMembers()) sections[key] = value.Write();
        for (const char* key : {"AchSaveData", "collnSysData", "dailyQuestData", "beginnerQuestData", "eventQuests",
                                "existingEventsData", "syncInfo"})
            sections.erase(key);
        // The joiner's rate is twice the usual one because of ComeFar, so a match that leaves the
        // host's rate behind is noticed here.
        sections["balancing"] = std::to_string(GameVariables::Instance().GameplayVariables.m_fillRatePlayer);
        return sections;
    }

    /// Goes home after the other player's game has crashed. On the way, the player reads that nothing arrives, or that
    /// the link is gone.
    void GoHomeAlone()
    {
        // A function and not a result, since the notice doesn't exist yet and has to be looked up
        // anew after it has closed.
        const auto notice = [] { return Scenes::FindComponent<PanelPopupMultiplayerStatus>(); };
        ASSERT_TRUE(PassUntil(notice, 100.0));
        Pass(1.0);
        UiPlayer::Picture("alone");
        // The notice offers either a choice or a single button, depending on whether the player
        // could still wait. Both ways lead home.
        UiPlayer::Click(*notice(), UiPlayer::IsShown(*notice(), "objButtonNo") ? "objButtonNo" : "objButtonSingle");
        EXPECT_TRUE(PassUntil([] { return UIManager::GetState() == UIManager::UIState::MENU; }, 60.0));
        EXPECT_FALSE(notice());
        // Filled by OnSharedMatchEnded. A match broken off must not reach the tasks, neither as
        // won nor as lost.
        EXPECT_TRUE(counted.empty()) << "nobody has won";
    }

    /// Plays a match of the story. It must have its usual result, as if there had never been a linked match.
    void FightInTheStory(bool isWon)
    {
        const auto story = StoryModeProgressionData::Current();
        const auto best = PlayerData::Current().GetTopCharacters(1).front()->m_character;
        MatchSetUp{.mode = eGameMode::STORY_MODE,
                   .progression = story,
                   .episode = story->Episode(),
                   .node = story->PrepareNode(0),
                   .players = MatchSetUp::ForFight({&*best})}
            .Begin();
        // Both conditions are needed: the fight has to run, and the screen must have changed to
        // it.
        const auto isFighting = [] {
            return KRN::gameRunning && UIManager::GetStateGame() == UIManager::GameState::FIGHT;
        };
        ASSERT_TRUE(PassUntil(isFighting, 60.0));
        // Watches for two seconds that the fight goes on. A linked match that left something
        // behind, such as a pending end, would stop it here.
        EXPECT_FALSE(PassUntil([&] { return !isFighting(); }, 2.0)) << "nobody ends or stops it";
        const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
        // The winner comes first and the loser second.
        KRN::FireRoundEnds(isWon ? player : opponent, isWon ? opponent : player);
        ASSERT_TRUE(PassUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 60.0));
        Pass(1.0);
        // There may be several results screens, of which one is active. The list has to outlive
        // the iterator found in it.
        const auto screens = Scenes::FindComponents<ResultsScreen>();
        const auto shownNow = std::ranges::find_if(screens, [](const auto& screen) { return screen->GetActive(); });
        ASSERT_NE(shownNow, screens.end());
        EXPECT_EQ((*shownNow)->StateVictory(), isWon);
    }

    /// The joiner's process gets the host's address and the name of a file for the result; the host's gets no message.
    const std::vector<std::string> told = Text::Split(SecondPlayer::Message() ? SecondPlayer::Message() : "", " ");
    // The order of these members matters, since they are initialised from top to bottom: told,
    // isHost, folder and file each feed those below, and turns needs both file and isHost.
    const bool isHost = !SecondPlayer::Message();
    TemporaryFolder folder;
    // The host's file lies in its temporary folder, which is therefore the meeting place of both
    // processes. The joiner takes the name from the message; at() throws if the message lacks it.
    const std::string file = isHost ? folder / "match" : told.at(1);
    Turns turns{file + ".turns", isHost};
    bool hasPickedAgain = false;
    std::string shown;                 // what the screen showed before the fight
    void (*changeNumbers)() = nullptr; // changes the host's balancing, which counts for both players
    bool isAnybody = false;            // fights with any good wrestler, not only with one of the player's own
    std::vector<bool> counted;         // for each match that counted for tasks, whether the player has won
    // Declared after counted, so it is destroyed first and its handler can't write to a vector
    // that is gone.
    const Connection counts =
        LevelManager::OnSharedMatchEnded.Connect([this](bool hasWon) { counted.push_back(hasWon); });
    // Taken by Meet after the test's own changes, and compared with a new record after the match.
    std::map<std::string, std::string> before;
    // Not owned here. It is null until OpenLobby has succeeded.
    LocalMpSessionService* session = nullptr;
    // Set on the host alone. The joiner's part of a test must return, or check this, before it
    // asks about the other player.
    std::optional<SecondPlayer> other;
    // The road is built on this air, so the air must be declared first and outlive it.
    MemoryAir air;
    std::optional<BadRoad> road;
    std::optional<LocalMpSessionService> guest;

private:
    // Chooses the length of the joiner's next frame. The host doesn't use it.
    size_t m_frames = 0;
};

}

// Both games sum up the match in one line of text: its hash, the looks, the healths before and
// after. The host demands that both lines agree except for who has won.
TEST_F(LinkedPlayers, FightFromTheMenuToTheResultsAndOnceMore)
{
    Begin();
    if (HasFatalFailure()) return;
    EXPECT_FALSE(UiRoot::Get().Object().FindDeep("RollbackBadge")) << "players aren't to meet it";
    // Own wrestler first, then the opponent: 3 - 1 is 2 and 3 - 2 is 1. Each game thus begins with
    // its own player, unlike ShownBefore and ShownHealth, which begin with player 1.
    const std::string looks[] = {LookOf(KRN::localPlayer), LookOf(3 - KRN::localPlayer)};
    EXPECT_NE(looks[0], looks[1]) << "both players have chosen the same wrestler, and each should keep the chosen look";
    for (int player : {1, 2}) {
        // The screen before the fight shows whole numbers, rounded up: a full health of 1234.2
        // must have been shown as 1235. The text comes from GoOn, so this compares what was
        // promised with what the fight uses.
        const float health = std::ceil(KRN::GetControlsScript(player)->m_healthManager->m_FullHealth);
        EXPECT_THAT(shown, testing::HasSubstr("/ " + Texts::Fill("{0:n0} ", static_cast<int>(health))));
    }
    // From here on the badge can be found and clicked, so the check that players don't meet it has
    // to come before.
    DeveloperView::Get().ShowTimes(true);
    const std::string side = isHost ? "host" : "joiner";
    for (int picture = 0; picture < 4; ++picture) {
        const int frame = 300 + 200 * picture;
        // The frames are 300, 500, 700 and 900. The host pauses after its last picture, and the
        // joiner may be a little behind; without the second condition, it would wait a whole
        // minute for a frame that can't come.
        PassUntil([&] { return LocalMpLockstepStream::Frame() >= frame || KRN::isPaused(); }, 60.0);
        UiPlayer::Picture(side + std::to_string(frame));
        if (picture == 0) UiPlayer::Click(*UiRoot::Get().Object().FindDeep("RollbackBadge"));
    }
    EXPECT_TRUE(UiRoot::Get().Object().FindDeep("RollbackStatistics")->IsActive()) << "a click shows how the link does";
    // The host alone pauses, and the wait below runs in both games, so it proves that the pause
    // reaches the joiner.
    if (isHost) session->SetPaused(true);
    EXPECT_TRUE(PassUntil([] { return KRN::isPaused(); }, 10.0));
    Pass(1.0); // until the other player's game has paused, too
    if (!isHost) {
        UiPlayer::Click(*Scenes::FindComponent<PanelGamePauseNew>()->gridOpponents, "objItem");
        EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive())
            << "the player should be able to read about the opponent";
    }
    // Gives the joiner's popup time to be open when the host resumes. The check after the pause is
    // about just this popup.
    Pass(1.0);
    if (isHost) session->SetPaused(false);
    EXPECT_TRUE(PassUntil([] { return !KRN::isPaused(); }, 10.0));
    Pass(0.1);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "nothing lies over the fight";
    ASSERT_TRUE(PassUntil([] { return LocalMpMatchContext::LastFightOutcome != Outcome::NoWinner; }, 180.0))
        << session->Info().StatusMessage << " " << LocalMpLockstepStream::Describe();
    EXPECT_TRUE(PassUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 30.0));
    Pass(1.0);
    UiPlayer::Picture(side + "-results");
    // The results have been shown by now, so whatever the match books at its end is already in the
    // save.
    EXPECT_EQ(WhatMustStay(), before);

    const bool hasWon = LocalMpMatchContext::LastFightOutcome == Outcome::Won;
    EXPECT_EQ(UiPlayer::IsShown(*Scenes::FindComponent<ResultsScreen>(), "labelVictory"), hasWon)
        << "the winner, and nobody else, should be shown a victory";
    // Exactly one entry: the match counts once for each player, and as what it was.
    EXPECT_EQ(counted, std::vector{hasWon});
    // Both games must produce this text alike. Since the looks start with the own player, equal
    // lines mean that each player sees the own wrestler in the same look as the other one does
    // theirs.
    const std::string match =
        Text::Format("{0:x16} {1}:{2} {3} {4}", LocalMpRollback::MatchHash(), looks[0], looks[1], shown, ShownHealth());

    if (isHost) { // the host asks for a rematch first, so that no invitation covers the joiner's button
        UiPlayer::Click(*Scenes::FindComponent<ResultsScreen>(), "buttonNext");
    } else {
        const auto notice = [] { return Scenes::FindComponent<PanelPopupMultiplayerStatus>(); };
        ASSERT_TRUE(PassUntil([&] { return notice() && !notice()->GetInTransition(); }, 30.0));
        UiPlayer::Click(*notice(), "objButtonYes");
        EXPECT_FALSE(notice()) << "the player has answered, so the notice should be gone";
    }
    // Waits first until the old fight is over for good. FightIsLive could otherwise still be true
    // from it, and the next wait would succeed without a rematch.
    ASSERT_TRUE(PassUntil(
        [] { return !LocalMpMatchContext::FightIsLive && LocalMpMatchContext::RematchReturnInProgress; }, 60.0));
    EXPECT_TRUE(PassUntil([] { return LocalMpMatchContext::FightIsLive; }, 100.0)) << session->Info().StatusMessage;

    if (!isHost) {
        // Written after the rematch has begun, so the host doesn't find a complete line if the
        // joiner got stuck on the way.
        ASSERT_TRUE(Files::Write(file, match + (hasWon ? " won" : " lost")));
        Pass(1.0);
        return;
    }
    // The file is read only after the joiner's process has ended, and thus after it has been
    // written in full.
    ASSERT_TRUE(PassUntil([&] { return other->HasEnded(); }, 60.0));
    EXPECT_TRUE(other->HasPassed());
    // The same line with the opposite ending: if the host has won, the joiner must have written
    // "lost".
    EXPECT_EQ(*Files::Read(file), match + (hasWon ? " lost" : " won"));
}

using LinkedSights = LinkedPlayers; // a name by which tools/hunts finds the next test

// Both games note what they show during a fight over a bad road, where steps are guessed and
// computed again. A guess that was corrected must not leave anything that only one player has
// seen.
TEST_F(LinkedSights, AreTheSameOnBothDevices)
{
    isAnybody = true;
    // Delays of 50 milliseconds with up to 30 of jitter, 3 of 100 packets lost and 2 doubled. Only
    // the host's values have an effect, since it owns the road.
    air.weather = {.delaySeconds = 0.05, .jitterSeconds = 0.03, .lost = 0.03, .doubled = 0.02};
    Begin();
    if (HasFatalFailure()) return;
    Sights sights;
    // Takes the sights within the condition, so that it happens with every frame. The limit of
    // 3000 steps ends a fight that nobody wins in time.
    const auto isOver = [&] {
        sights.Take();
        return LocalMpMatchContext::LastFightOutcome != Outcome::NoWinner || LocalMpLockstepStream::Frame() > 3000;
    };
    ASSERT_TRUE(PassUntil(isOver, 200.0)) << session->Info().StatusMessage;
    // Makes sure that the road was bad enough. With hardly any step computed again, equal sights
    // would prove little.
    EXPECT_GT(LocalMpRollback::Counted().Rollbacks, 50);
    if (!isHost) {
        ASSERT_TRUE(Files::Write(file, sights.Write()));
        Pass(1.0);
        return;
    }
    ASSERT_TRUE(PassUntil([&] { return other->HasEnded(); }, 60.0));
    EXPECT_TRUE(other->HasPassed());
    const Sights others = Sights::Read(*Files::Read(file));
    // Compared in both directions, since either game may have shown something that the other one
    // lacks.
    EXPECT_THAT(sights.Without(others), testing::IsEmpty());
    EXPECT_THAT(others.Without(sights), testing::IsEmpty());
}

using LinkedHands = LinkedPlayers; // a name by which tools/hunts finds the next test

/// Both players press anything and pause, and the connection fails for a moment. Afterwards, each can still do
/// everything.
TEST_F(LinkedHands, CanDoEverythingHoweverWildTheMatchWas)
{
    isAnybody = true;
    // Captures nothing, since changeNumbers is a plain function pointer.
    changeNumbers = [] { // makes the match long and full of specials
        // A fortieth of the damage that MakeItShort sets, so that the blows don't end the fight
        // before much has been tried.
        SetBlows(0.1f);
        GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
        variables.m_fillRatePlayer = variables.m_fillRateOpponent = 1.0f;
    };
    air.weather = {.delaySeconds = 0.05, .jitterSeconds = 0.03, .lost = 0.03, .doubled = 0.02};
    Meet();
    // Meet has switched the computer on for both players. It has to be off before the fight is
    // live, or it would play along with the wild hands. This is why the test doesn't use Begin.
    LocalMpLockstepSynthetic::IsWanted = false;
    if (HasFatalFailure()) return;
    ASSERT_TRUE(PassUntil([] { return LocalMpMatchContext::FightIsLive; }, 100.0)) << session->Info().StatusMessage;
    std::mt19937 dice = NewDice();
    // True in one of so many calls on average. Called once per frame with 600, it strikes about
    // every 600 frames.
    const auto happens = [&dice](unsigned often) { return dice() % often == 0; };
    WildHands hands(KRN::localPlayer, dice);
    // Besides telling whether the match is over, each call may pause, resume or silence the link.
    // The trouble thus goes on during all the waits below, which call it in their conditions.
    const auto isOver = [&] {
        // Resuming is ten times as likely as pausing, 1 in 60 against 1 in 600, so pauses stay
        // short compared with the fight between them.
        if (happens(KRN::isPaused() ? 60 : 600)) FightPause::partner->Request(!KRN::isPaused());
        // Nothing gets through for 1.5 seconds. The road is in the host's process, so it is the
        // host's dice that decide this.
        if (happens(600)) air.silentUntil = air.now + 1.5;
        return LocalMpMatchContext::LastFightOutcome != Outcome::NoWinner || LocalMpLockstepStream::Frame() > 4000 ||
               (other && other->HasEnded());
    };
    // The wild phase: random presses in about one frame of ten, for 300 frames on average.
    const auto isCalm = [&] {
        if (happens(10)) hands.PressAnything();
        return isOver() || happens(300);
    };
    // A match that is over counts as done, since nobody can be blamed for not finishing an action
    // in it.
    const auto hasDone = [&] {
        hands.Try();
        return isOver() || hands.HasDone();
    };
    // Alternates between a wild phase and one definite action which must succeed. It stops at the
    // first failure, since later ones would only follow from it.
    while (!isOver() && !HasFailure()) {
        PassUntil(isCalm, 60.0);
        hands.BeginToTry();
        // most seconds to wait; more for a special, since its energy has to be saved up first
        const double longest = hands.TriesSpecial() ? 180.0 : 60.0;
        EXPECT_TRUE(PassUntil(hasDone, longest)) << "player " << KRN::localPlayer << " can't " << hands.Tried()
                                                 << ", step " << LocalMpLockstepStream::Frame();
    }
    // The joiner may have left the match in a pause. The host resumes whenever that is so, since a
    // paused game could keep the joiner from its end.
    const auto hasLeft = [&] {
        if (KRN::isPaused()) FightPause::partner->Request(false);
        return other->HasEnded();
    };
    if (!isHost) return Pass(1.0);
    ASSERT_TRUE(PassUntil(hasLeft, 60.0));
    EXPECT_TRUE(other->HasPassed());
}

TEST_F(LinkedPlayers, TheHostAloneMayComputeTheFight)
{
    // Both processes set this before the lobby opens, so the fight runs without rollback: the host
    // computes it and the joiner watches.
    LocalMpLockstepCapability::RollbackChosen = false;
    LocalMpQaSwitches::Get().JoinerStartPrediction = LocalMpQaSwitches::Get().HostInputDelay = true;
    Begin();
    if (HasFatalFailure()) return;
    const auto isHurt = [](int player) {
        return KRN::GetControlsScript(player)->m_healthManager->FactorHealth() < 1.0f;
    };
    const int own = isHost ? 1 : 2;
    // Both games strike, each for its own player, and both must see both wrestlers hurt. A blow
    // that reached the host but wasn't shown to the joiner would time out on one side.
    const auto haveStruck = [&] {
        if (!isHurt(3 - own)) // no further strikes once the opponent is hurt, who would otherwise never get up
            Decisions::Make(own, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::SwipeRight));
        return isHurt(1) && isHurt(2);
    };
    EXPECT_TRUE(PassUntil(haveStruck, 60.0))
        << "each of them feels what the other one does: " << isHurt(1) << isHurt(2);
    UiPlayer::Picture(isHost ? "computing" : "watching");
    const ControlsScript& attacker = *KRN::p1ControlsScript;
    int moments = 0;
    // Connected before the special begins, so that its start isn't missed.
    const Connection hears = ArenaEvents::OnSetSPMomentEvent.Connect([&](bool isOn, eRarity, eCardTier) {
        if (isOn) ++moments;
    });
    // The host fills the energy and presses in each frame until the special has begun, since a
    // single press could come while the wrestler can't act. The joiner presses nothing and waits
    // for the same camera.
    const auto isFilmed = [&] {
        if (isHost && !attacker.special.isInSpecialMoveFlow) {
            attacker.MyEnergySystem()->m_energy = attacker.MyEnergySystem()->m_maxEnergy;
            Decisions::AddPress(1, eButton::MOVE_3);
        }
        return attacker.rig.emulatedCam && attacker.rig.emulatedCamAnim;
    };
    EXPECT_TRUE(PassUntil(isFilmed, 60.0)) << "both see the special from where it looks best";
    Pass(0.3);
    UiPlayer::Picture(isHost ? "special" : "special-watched");
    EXPECT_GT(moments, 0) << "the hall shows that it is a special one";
    // The second special must not begin in the first one, or the wait for a reversal could look at
    // the wrong one.
    EXPECT_TRUE(PassUntil([] { return !KRN::IsInSpecial(); }, 30.0)) << "after it, both may use their own";
    bool hasAnswered = false;
    // Here the two sides prove different things: the host that the reversal has counted, the
    // joiner that it was offered one and has pressed it.
    const auto isTurnedRound = [&] {
        if (isHost && !attacker.special.isInSpecialMoveFlow) {
            attacker.MyEnergySystem()->m_energy = attacker.MyEnergySystem()->m_maxEnergy;
            // The opponent's energy is filled as well, so that a lack of it can't be why no
            // reversal is offered.
            KRN::p2ControlsScript->MyEnergySystem()->m_energy = KRN::p2ControlsScript->MyEnergySystem()->m_maxEnergy;
            Decisions::AddPress(1, eButton::MOVE_3);
        }
        if (isHost) return attacker.special.m_reversalResult == eReversalResult::REVERSE;
        const std::vector<eButton> offered = Reversals::Offered(*KRN::p2ControlsScript);
        if (!offered.empty()) Decisions::AddPress(2, offered.front());
        // Keeps the answer once it is true. PassUntil asks again after success, and by then the
        // offer may have gone.
        return hasAnswered |= !offered.empty();
    };
    EXPECT_TRUE(PassUntil(isTurnedRound, 60.0)) << "the joiner may turn a special round";
    PassUntil([&] { return !KRN::IsInSpecial(); }, 30.0);
    // The host alone ends the round, with player 2 as the winner. The joiner learns of it over the
    // link, which is why the host expects Lost and the joiner Won.
    if (isHost) KRN::FireRoundEnds(KRN::GetPlayer2(), KRN::GetPlayer1());
    EXPECT_TRUE(PassUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 60.0));
    EXPECT_EQ(LocalMpMatchContext::LastFightOutcome, isHost ? Outcome::Lost : Outcome::Won);
    if (!isHost) {
        EXPECT_TRUE(PassUntil([] { return KRN::p1ControlsScript->isReplaying; }, 10.0)) << "the winner sees it again";
        Pass(1.0);
        UiPlayer::Picture("seen-again");
    }
    if (!isHost) return;
    ASSERT_TRUE(PassUntil([&] { return other->HasEnded(); }, 60.0));
    EXPECT_TRUE(other->HasPassed());
}

// The host starts specials and counts the reversals that take effect, while the joiner counts its
// presses. Equal numbers mean that no press was lost or came too late.
TEST_F(LinkedPlayers, EachReversalInTimeCountsOnABadRoad)
{
    constexpr int wanted = 3;
    LocalMpLockstepCapability::RollbackChosen = false;
    // Each packet needs about 0.15 seconds, and one in twenty is lost. Together with the 0.3
    // seconds before a press, this tests whether the host waits long enough for an answer.
    air.weather = {.delaySeconds = 0.15, .jitterSeconds = 0.02, .lost = 0.05};
    Begin();
    if (HasFatalFailure()) return;
    int pressed = 0, reversed = 0;
    const Connection hears = KRN::p1ControlsScript->m_callBackMgr->Del_OnReverse.Connect([&] { ++reversed; });
    // Has three kinds of values: 0 while nothing is offered, the time at which the current offer
    // began, and -1 after it has been answered.
    double offeredAt = 0.0;
    // presses 0.3 seconds after a reversal is offered, as a person who has to see the offer first
    const auto press = [&] {
        const std::vector<eButton> offered = Reversals::Offered(*KRN::p2ControlsScript);
        const double now = Time::RealSinceStart();
        if (offered.empty()) offeredAt = 0.0;
        if (!offered.empty() && offeredAt == 0.0) offeredAt = now;
        // An offer first seen at 10.0 is answered in the first frame from 10.3 on. The -1 then
        // blocks further presses until the offer has gone, which sets the value back to 0.
        if (offered.empty() || offeredAt < 0.0 || now - offeredAt < 0.3) return;
        // -1: the test has already answered this chance to reverse a special, and the next one hasn't come
        offeredAt = -1.0;
        Decisions::AddPress(2, offered.back());
        ++pressed;
    };
    // Called in each frame. It restores health and energy of both, so that neither a knockout nor
    // a lack of energy ends the series of specials.
    const auto attack = [&] {
        ControlsScript& attacker = *KRN::p1ControlsScript;
        for (const Ref<ControlsScript>& fighter : {KRN::p1ControlsScript, KRN::p2ControlsScript}) {
            fighter->m_healthManager->m_CurrentHealth = fighter->m_healthManager->m_FullHealth;
            fighter->MyEnergySystem()->m_energy = fighter->MyEnergySystem()->m_maxEnergy;
        }
        if (attacker.special.isInSpecialMoveFlow) return;
        // A special is pressed only from close by. From farther away, the wrestler is told to
        // swipe, which brings the two together.
        const bool isNear = glm::distance(attacker.Object().Position(), attacker.opponent->Position()) < 1.3f;
        isNear ? Decisions::AddPress(1, eButton::MOVE_3)
               : Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::SwipeRight));
    };
    // The joiner stops after its third press. If one of the three came to nothing, the host would
    // stay at 2 and run into the limit.
    EXPECT_TRUE(PassUntil(
        [&] {
            isHost ? attack() : press();
            return (isHost ? reversed : pressed) >= wanted;
        },
        60.0))
        << reversed << " of " << pressed;
    if (!isHost) { // waits, since the last press is still on its way
        Pass(3.0);
        ASSERT_TRUE(Files::Write(file, std::to_string(pressed)));
        return;
    }
    ASSERT_TRUE(PassUntil([&] { return other->HasEnded(); }, 60.0));
    EXPECT_TRUE(other->HasPassed());
    // Catches the opposite case as well, in which the host has counted more reversals than the
    // joiner has pressed.
    EXPECT_EQ(*Files::Read(file), std::to_string(reversed));
}

TEST_F(LinkedPlayers, APlayerLeftAloneMayEndTheMatch)
{
    Begin();
    if (HasFatalFailure()) return;
    // _exit runs no destructors, so the session says no goodbye and the host must notice the
    // silence by itself.
    if (!isHost) _exit(0); // simulates a crash of the game
    GoHomeAlone();
    FightInTheStory(true);
}

/// One player gives up in the pause, which both players see. The other one must read why the match is over.
TEST_F(LinkedPlayers, APlayerWhoGivesUpIsHomeAndTheOtherOneReadsWhy)
{
    Begin();
    if (HasFatalFailure()) return;
    // Some steps have been played, so this is about leaving a running fight and not about one that
    // is still loading.
    ASSERT_TRUE(PassUntil([] { return LocalMpLockstepStream::Frame() > 60; }, 60.0));
    if (isHost) {
        const std::string left = Texts::Get("k_MP_END_OPPONENT_LEFT");
        const auto notice = [] { return Scenes::FindComponent<PanelPopupMultiplayerStatus>(); };
        const auto reads = [&] { return notice() && UiPlayer::TextOf(*notice(), "labelMessage") == left; };
        EXPECT_TRUE(PassUntil(reads, 30.0)) << session->Info().StatusMessage;
        // The notice is still open, so the first wait in there ends at once, and its button leads
        // home.
        GoHomeAlone();
        FightInTheStory(true);
        EXPECT_TRUE(PassUntil([&] { return other->HasEnded(); }, 60.0));
        EXPECT_TRUE(other->HasPassed());
        return;
    }
    FightPause::Begin();
    ASSERT_TRUE(PassUntil([] { return UIManager::GetStateGame() == UIManager::GameState::PAUSE; }, 10.0));
    Pass(1.0);
    UiPlayer::Click(*Scenes::FindComponent<PanelGamePauseNew>(), "buttonQuit");
    Pass(0.5);
    // Confirms the question whether to quit. The wait before it gives the popup time to open.
    PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>()->OnButton_Right();
    EXPECT_TRUE(PassUntil([] { return UIManager::GetState() == UIManager::UIState::MENU; }, 60.0));
    EXPECT_FALSE(Scenes::FindComponent<PanelPopupMultiplayerStatus>())
        << "the player who gives up knows why the match has ended, and needs no notice";
    EXPECT_TRUE(counted.empty()) << "nobody has won";
    // The one who gave up loses in the story and the one left behind wins, so both results are
    // tried after a linked match.
    FightInTheStory(false);
}

/// A player's game restarts, for example because the player has played on another device: first while a fight loads
/// that only the host computes, then in another fight.
TEST_F(LinkedPlayers, APlayerWhoseGameBeginsAnewMayPlayAgain)
{
    // An assertion in here ends only this lambda, so the loop below checks for failures at the
    // start of each round.
    const auto beginAnew = [this] {
        GameManager::m_instance->RelaunchGame();
        // Waits first until the old game is gone. Otherwise, the next wait could be met by a state
        // from before the restart.
        ASSERT_TRUE(PassUntil([] { return !GameManager::IsInitializationComplete(); }, 10.0));
        ASSERT_TRUE(PassUntil([] { return UIManager::GetStateMenu() == UIManager::MenuState::INTRO_TOUCH; }, 60.0));
        UIManager::SetIntroComplete(true);
        ASSERT_TRUE(PassUntil([] { return UIManager::GetStateMenu() == UIManager::MenuState::HOME; }, 10.0));
        EXPECT_FALSE(TalentTreeManager::ofMatch) << "the player's own talents should count again";
    };
    // GoOn takes the players through the lobby again. The joiner has already chosen twice in the
    // first meeting, and hasPickedAgain stays true, so it now confirms straight away.
    const auto isFighting = [this] {
        GoOn();
        return LocalMpMatchContext::FightIsLive && LocalMpLockstepStream::Frame() > 60;
    };
    LocalMpLockstepCapability::RollbackChosen = false;
    Meet();
    // The first match has been agreed on without rollback, and the change applies to those that
    // follow.
    LocalMpLockstepCapability::RollbackChosen = true;
    // The first round breaks off the fight that Meet has left loading, the second one the fight
    // that the first round has begun.
    for (const char* time : {"1", "2"}) {
        if (HasFatalFailure()) return;
        if (isHost) {
            ASSERT_TRUE(PassUntil([&] { return session->State() == LocalMpSessionState::Ended; }, 5.0))
                << "the host should be told that the other player has left";
            GoHomeAlone();
        } else {
            Pass(0.5);
            beginAnew();
        }
        OpenLobby();
        if (HasFatalFailure()) return;
        if (isHost) {
            HostInLobby();
            // The joiner can't know the new port otherwise. Each round has its own file, so the
            // joiner can't pick up the port of the round before.
            ASSERT_TRUE(Files::Write(file + time, std::to_string(session->Info().HostConnectPort)));
        } else {
            ASSERT_TRUE(PassUntil([&] { return Files::Exists(file + time); }, 60.0));
            LocalMpLobby::Get()->JoinAddress("127.0.0.1",
                                             static_cast<uint16_t>(*Text::ToInt(*Files::Read(file + time))));
        }
        ASSERT_TRUE(PassUntil(isFighting, 60.0)) << session->Info().StatusMessage;
    }
    // Leaves in the middle of the fight, but passes on whether anything has failed: the exit code
    // is 1 then, and 0 otherwise.
    if (!isHost) _exit(HasFailure());
    PassUntil([&] { return other->HasEnded(); }, 60.0);
    EXPECT_TRUE(other->HasPassed());
}

TEST_F(LinkedPlayers, APlayerRefusedAnotherMatchReadsSo)
{
    changeNumbers = MakeItShort;
    Begin();
    if (HasFatalFailure()) return;
    ASSERT_TRUE(PassUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 180.0));
    Pass(1.0);
    // The host asks and the joiner refuses, so from here on the two wait for different notices,
    // each with the other player's name.
    if (isHost) UiPlayer::Click(*Scenes::FindComponent<ResultsScreen>(), "buttonNext");
    const std::string text =
        Texts::Format(isHost ? "k_MP_REMATCH_REJECTED" : "k_MP_REMATCH_REQUEST", session->Info().OpponentName());
    const auto notice = [] { return Scenes::FindComponent<PanelPopupMultiplayerStatus>(); };
    ASSERT_TRUE(PassUntil([&] { return notice() && UiPlayer::TextOf(*notice(), "labelMessage") == text; }, 20.0));
    Pass(1.0);
    // The joiner has a choice and says no, while a notice that only informs has a single button.
    // The joiner's answer is what brings up the host's notice.
    UiPlayer::Click(*notice(), UiPlayer::IsShown(*notice(), "objButtonNo") ? "objButtonNo" : "objButtonSingle");
    EXPECT_TRUE(PassUntil([] { return GameManager::m_state == eGameState::MENU; }, 60.0));
    Pass(2.0);
    EXPECT_FALSE(notice());
    // Back in the menu, the session must have let go of the match, or it would be in the way of
    // the next one.
    EXPECT_EQ(session->State(), LocalMpSessionState::Idle);
    if (!isHost) return;
    EXPECT_TRUE(PassUntil([&] { return other->HasEnded(); }, 60.0));
    EXPECT_TRUE(other->HasPassed());
}

TEST_F(LinkedPlayers, ClosingTheGameOnceItIsDecidedChangesNothing)
{
    changeNumbers = MakeItShort;
    Begin();
    if (HasFatalFailure()) return;
    ASSERT_TRUE(PassUntil([] { return LocalMpMatchContext::LastFightOutcome != Outcome::NoWinner; }, 180.0));
    const bool hasWon = LocalMpMatchContext::LastFightOutcome == Outcome::Won;
    if (!isHost) {
        // Closes the session in an orderly way, unlike a crash, and right after the outcome is
        // known. The host is then still on its way to the results.
        LocalMpSessionRuntime::Shutdown();
        _exit(0);
    }
    ASSERT_TRUE(PassUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 60.0));
    Pass(1.0);
    EXPECT_EQ(UiPlayer::IsShown(*Scenes::FindComponent<ResultsScreen>(), "labelVictory"), hasWon);
    // The leaving opponent must neither cancel the result nor make it count twice.
    EXPECT_EQ(counted, std::vector{hasWon});
    UiPlayer::Click(*Scenes::FindComponent<ResultsScreen>(), "buttonMenu");
    ASSERT_TRUE(PassUntil([] { return GameManager::m_state == eGameState::MENU; }, 60.0));
    Pass(2.0);
    EXPECT_EQ(session->State(), LocalMpSessionState::Idle);
    // Plays for the opposite result, so that an outcome left over from the linked match would
    // show.
    FightInTheStory(!hasWon);
}

/// The host's game ends the match, but is closed before it has sent the last steps of the fight. The joiner's fight
/// must end, too.
TEST_F(LinkedPlayers, TheHostsWordEndsAFightWhoseLastStepsNeverCome)
{
    Begin();
    if (HasFatalFailure()) return;
    ASSERT_TRUE(PassUntil([] { return LocalMpLockstepStream::Frame() > 60; }, 60.0));
    if (isHost) {
        // The host declares itself the winner while the joiner's fight still goes on, and closes
        // the session at once. This word is then all the joiner has to go by.
        session->ReportMatchEnd(true, "ko");
        LocalMpSessionRuntime::Shutdown();
        EXPECT_TRUE(PassUntil([&] { return other->HasEnded(); }, 100.0));
        EXPECT_TRUE(other->HasPassed());
        return;
    }
    ASSERT_TRUE(PassUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 60.0));
    Pass(1.0);
    // The host has won by its own report, so the joiner has to see a defeat and have it counted
    // once.
    EXPECT_FALSE(UiPlayer::IsShown(*Scenes::FindComponent<ResultsScreen>(), "labelVictory"));
    EXPECT_EQ(counted, std::vector{false});
    UiPlayer::Click(*Scenes::FindComponent<ResultsScreen>(), "buttonMenu");
    EXPECT_TRUE(PassUntil([] { return GameManager::m_state == eGameState::MENU; }, 60.0));
}

/// A player stays alone at the results, and must read that the other one has gone, even long after the session has
/// dropped them.
TEST_F(LinkedPlayers, APlayerAloneAtTheResultsReadsSoHoweverLate)
{
    changeNumbers = MakeItShort;
    Begin();
    if (HasFatalFailure()) return;
    ASSERT_TRUE(PassUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 180.0));
    if (!isHost) _exit(0); // simulates a crash of the game
    // The results stay open while the session gives up the lost player and becomes idle. The
    // notice is looked for only afterwards, when no session could bring it up any more.
    ASSERT_TRUE(PassUntil([&] { return session->State() == LocalMpSessionState::Idle; }, 120.0));
    Pass(1.0);
    const auto notice = Scenes::FindComponent<PanelPopupMultiplayerStatus>();
    ASSERT_TRUE(notice) << "and the button for another match would do nothing";
    EXPECT_EQ(UiPlayer::TextOf(*notice, "labelMessage"), Texts::Get("k_MP_OPPONENT_LEFT"));
    UiPlayer::Click(*notice, "objButtonSingle");
    EXPECT_TRUE(PassUntil([] { return GameManager::m_state == eGameState::MENU; }, 60.0));
    Pass(2.0);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive());
}

TEST_F(LinkedPlayers, APlayerLeftAloneWhileTheFightLoadsComesHome)
{
    // Stops at Meet on purpose: the players have agreed on the match, but the fight isn't live
    // yet.
    Meet();
    if (HasFatalFailure()) return;
    if (!isHost) _exit(0);
    GoHomeAlone();
}

TEST_F(LinkedPlayers, APlayerLeftWhileTheFightLoadsIsTold)
{
    Meet();
    if (HasFatalFailure()) return;
    if (isHost) return GoHomeAlone();
    Pass(Random::Range(0.0f, 4.0f)); // the game ends at any moment of the match
    session->QuitMatch();
    // The session sends its farewell while frames run, so the process has to go on for a moment.
    // Without this, it would look like a crash to the host.
    Pass(1.0);
    _exit(0);
}

TEST_F(LinkedPlayers, APlayerLeftOnTheWayToTheNextMatchCanReadSo)
{
    // Needs no second player: the events that a session would get from one are called directly
    // below.
    if (!isHost) return;
    StartGame();
    LocalMpSessionService& lone = LocalMpSessionRuntime::EnsureCreated();
    UiPlayer::RunSeconds(0.1f);
    const auto isLoading = [] { return UIManager::GetInstance()->_pnlLoading->GetActive(); };
    lone.OnRematchLobby();
    UiPlayer::RunSeconds(3.0f);
    // The loading screen must be there first, or its absence at the end would prove nothing.
    EXPECT_TRUE(isLoading());
    lone.OnOpponentLeft("Opponent left — no winner");
    UiPlayer::RunSeconds(3.0f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive());
    EXPECT_FALSE(isLoading()) << "the loading screen covers the button that the player has to press";
}

TEST_F(LinkedPlayers, APlayerWhoWaitsForTheNextMatchInVainReadsSo)
{
    if (!isHost) return;
    StartGame();
    LocalMpSessionService& lone = LocalMpSessionRuntime::EnsureCreated();
    UiPlayer::RunSeconds(0.1f);
    lone.OnRematchLobby();
    // Nobody ever comes, and the game has to give up by itself within this time.
    UiPlayer::RunSeconds(50.0f);
    const auto notice = Scenes::FindComponent<PanelPopupMultiplayerStatus>();
    ASSERT_TRUE(notice);
    EXPECT_EQ(UiPlayer::TextOf(*notice, "labelMessage"), Texts::Get("k_MP_END_CONNECTION_LOST"));
    EXPECT_FALSE(UIManager::GetInstance()->_pnlLoading->GetActive());
}

TEST_F(LinkedPlayers, WhoMayNotMeetReadsWhichVersionsTheyHave)
{
    StartGame();
    PanelMenuMultiplayerHostJoin::Show(eMultiplayerConnectionType::WIFI);
    ASSERT_TRUE(PassUntil(LocalMpLobby::Get, 10.0));
    session = LocalMpSessionRuntime::Current();
    HostInLobby();
    if (HasFatalFailure()) return;
    // A session that claims another version, given as number and name. The notice must show both,
    // as "0.9 (28)".
    LocalMpSessionService older(LocalTransportFactory::Create(), {}, {28, "0.9"});
    ASSERT_TRUE(older.JoinAddress("127.0.0.1", session->Info().HostConnectPort));
    const auto isTold = [&] {
        // GoOn isn't used here, so the test accepts the request itself. It also ticks the older
        // session, since PassUntil knows only guest.
        if (const auto asked = session->JoinRequests(); !asked.empty()) session->AcceptQueuedJoinRequest(asked[0].Id);
        older.Tick(Time::UnscaledDelta());
        const auto notice = Scenes::FindComponent<PanelPopupMultiplayerStatus>();
        return notice && UiPlayer::TextOf(*notice, "labelMessage").find("0.9 (28)") != std::string::npos;
    };
    EXPECT_TRUE(PassUntil(isTold, 10.0)) << session->Info().StatusMessage;
    UiPlayer::Picture("versions");
}

/// A friend's wrestler comes from a server's tables, which this player's game hasn't loaded. The player must read why
/// they can't fight.
TEST_F(LinkedPlayers, APlayerReadsThatAWrestlerIsUnknownToTheGame)
{
    HostGuest();
    if (HasFatalFailure()) return;
    const auto isTold = [&] {
        if (guest->State() == LocalMpSessionState::Connected && !guest->Local().isCharacterLocked) {
            const auto choose = [](bool) { return LocalMpProtocol::FighterSpec{.character = 300, .rarity = 3}; };
            // Both sessions in this process share the hook, so it is replaced just while the guest
            // chooses and put back at once. The host would otherwise get the unknown wrestler,
            // too.
            const auto before = std::exchange(LocalMpSessionService::ResolveLocalFighter, choose);
            guest->SetCharacterLocked();
            LocalMpSessionService::ResolveLocalFighter = before;
        }
        const auto notice = Scenes::FindComponent<PanelPopupMultiplayerStatus>();
        // Looked at before GoOn, which might answer the notice and close it unread.
        if (notice && UiPlayer::TextOf(*notice, "labelMessage") == Texts::Get("k_MP_END_VERSIONS_DIFFER")) return true;
        GoOn();
        return false;
    };
    EXPECT_TRUE(PassUntil(isTold, 60.0)) << session->Info().StatusMessage;
    // The guest has to learn the reason as well, and not just that the host is gone.
    EXPECT_TRUE(PassUntil([&] { return guest->Info().PeerEndReason == "lockstep_fighters"; }, 5.0));
}

/// The joiner cancels the request before the host's lobby has even shown it. A host who accepts it then must read that
/// nobody waits any more.
TEST_F(LinkedPlayers, TheHostReadsThatTheOtherOneNoLongerWaits)
{
    using enum LocalMpSessionState;
    HostGuest();
    if (HasFatalFailure()) return;
    ASSERT_TRUE(PassUntil([&] { return !session->JoinRequests().empty(); }, 10.0));
    ASSERT_TRUE(session->AcceptQueuedJoinRequest(session->JoinRequests()[0].Id));
    // Ticks the two sessions without running frames, so the lobby's screens can't react in
    // between. It gives up after 1000 rounds of at least a millisecond each.
    const auto comesTo = [&](LocalMpSessionState state) {
        for (int i = 0; i < 1000 && session->State() != state; ++i) {
            for (LocalMpSessionService* side : {&*guest, session}) side->Tick(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return session->State() == state;
    };
    ASSERT_TRUE(comesTo(Connected)) << session->Info().StatusMessage;
    guest->QuitSession("quit");
    ASSERT_TRUE(comesTo(Ended)) << session->Info().StatusMessage;
    const auto notice = [] { return Scenes::FindComponent<PanelPopupMultiplayerStatus>(); };
    // Frames run again from here, and the lobby finds a session that has already connected and
    // ended.
    ASSERT_TRUE(PassUntil(notice, 5.0));
    EXPECT_EQ(UiPlayer::TextOf(*notice(), "labelMessage"), Texts::Get("k_MP_JOIN_REQUEST_GONE"));
}

/// A player who leaves the lobby for another screen, for example by a notification, must not be led back into it.
TEST_F(LinkedPlayers, APlayerWhoLeavesTheLobbyIsNotLedBackIntoIt)
{
    using enum UIManager::MenuState;
    HostGuest();
    if (HasFatalFailure()) return;
    const auto isChoosing = [&] {
        GoOn();
        return UIManager::GetStateMenu() == LOCAL_MULTIPLAYER_CHARACTER_SELECT;
    };
    ASSERT_TRUE(PassUntil(isChoosing, 60.0)) << session->Info().StatusMessage;
    // Two screens further, so that the way back has more than one step.
    for (UIManager::MenuState next : {SQUAD, VEXHOLD}) {
        UIManager::OnMenuUITransitionEvent(next);
        Pass(1.0);
    }
    EXPECT_FALSE(LocalMpLobby::Get());
    // The first step leads back from the second screen, the next one from the first. It must
    // arrive where one hosts or joins, and not at the choice of a wrestler, whose lobby is gone.
    for (int i = 0; i < 2; ++i) UIManager::GoBack();
    EXPECT_EQ(UIManager::GetStateMenu(), LOCAL_MULTIPLAYER_HOST_JOIN);
}

TEST_F(LinkedPlayers, APlayerWhoReadsSomethingBeforeTheMatchIsLedOn)
{
    using enum UIManager::MenuState;
    HostGuest();
    if (HasFatalFailure()) return;
    // Returns before GoOn once the page is ready, since GoOn would choose the team and leave the
    // page.
    const auto isChoosing = [&] {
        const auto* page = PanelMenuSquadSelectTeam::Get();
        if (UIManager::GetStateMenu() == LOCAL_MULTIPLAYER_CHARACTER_SELECT && page && page->GetActive())
            return !page->GetInTransition();
        GoOn();
        return false;
    };
    ASSERT_TRUE(PassUntil(isChoosing, 60.0)) << session->Info().StatusMessage;
    Popups::Open<PanelPopupEnergyInfo>(); // a second finger has opened this popup while the player chooses a wrestler
    session->SetCharacterLocked();
    guest->SetCharacterLocked();
    ASSERT_TRUE(PassUntil([&] { return session->Remote().isCharacterLocked; }, 10.0));
    // Both have chosen, so only the popup holds the game back. It must not be led on underneath
    // while the player reads.
    EXPECT_FALSE(PassUntil([] { return UIManager::GetStateMenu() != LOCAL_MULTIPLAYER_CHARACTER_SELECT; }, 1.0));
    UiPlayer::Click(*Scenes::FindComponent<PanelPopupEnergyInfo>(), "buttonClose");
    EXPECT_TRUE(PassUntil([] { return UIManager::GetStateMenu() == LOCAL_MULTIPLAYER_PREFIGHT; }, 10.0));
}

TEST_F(LinkedPlayers, APlayerMayTrainBeforeTheMatch)
{
    MeetGuest();
    if (HasFatalFailure()) return;
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonMore");
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonUpgrade");
    const auto isTraining = [] { return UIManager::GetStateMenu() == UIManager::MenuState::SQUAD; };
    ASSERT_TRUE(PassUntil(isTraining, 10.0));
    const LocalMpProtocol::FighterSpec before = session->Remote().spec;
    // The guest lives in the same process and takes its wrestler from the same player data. When
    // it locks again, the higher level makes its description differ from the one before.
    ++PlayerData::Current().m_teamSystem->GetTeam(eGameMode::LOCAL_MULTIPLAYER)->GetCharacterForSlot(0)->m_currentLevel;
    guest->SetCharacterLocked();
    EXPECT_TRUE(PassUntil([&] { return session->Remote().spec != before; }, 10.0))
        << "the player should see that the friend has trained, too";
    // The news from the friend must not take the player out of training.
    EXPECT_FALSE(PassUntil([&] { return !isTraining(); }, 1.0));

    bool areReady = false;
    // The test waits for the start itself, so that the lobby can be destroyed right after it,
    // before a fight has begun.
    const Connection begins = session->OnStartMatch.Connect([&](auto&&) { areReady = true; });
    guest->SetReady(true);
    session->SetReady(true);
    ASSERT_TRUE(PassUntil([&] { return areReady; }, 5.0));
    LocalMpLobby::Get()->Object().DestroyNow(); // destroys the lobby, as the menu does when another fight loads
    EXPECT_TRUE(PassUntil([&] { return guest->State() == LocalMpSessionState::Ended; }, 5.0));
    EXPECT_FALSE(PassUntil([] { return GameManager::m_state == eGameState::GAME; }, 2.0))
        << "the player has left the lobby, so no fight should begin";
    ASSERT_TRUE(session->Host());
    // Hosting without a lobby has to end by itself, since no screen would take the player any
    // further.
    EXPECT_TRUE(PassUntil([&] { return session->State() == LocalMpSessionState::Idle; }, 1.0)) << "nobody leads it";
    FightInTheStory(true);
}

/// An account can fight for its alliance on one device at a time, and a linked match holds the lock for this. If the
/// other player leaves before the match, the lock must be free again.
TEST_F(LinkedPlayers, APlayerLeftBeforeTheMatchMayFightOnAnotherDevice)
{
    const BackendServer server;
    // Set before the game starts, so that it talks to this server from its first call on.
    ServiceSettings::backendInstead = server.Url("");
    StartGame();
    ASSERT_TRUE(SignUp("Ann"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 100'000, "test");
    ASSERT_TRUE(Hears(AllianceManager::OnCreatedClan, [] {
        AllianceManager::Instance()->Create({{"name", "Oak Hill"}, {"membership", "open"}, {"tag", "OAK"}});
    }));
    ASSERT_TRUE(Comes<PanelPopupOk>());
    PopupManager::GetInstance()->DeactivatePopup();
    const std::string lock = "storage/groups/clan/" + AllianceManager::MyClan()->id + "/lock",
                      phone = LastDeviceAt(server);
    // Asks the server for the lock as the player's device would, with a timeout of 1. An answer
    // whose new_lock is false means that another holds it.
    const auto mayFightElsewhere = [&] {
        const Form asked{{"mode", "username"}, {"id", "Ann"}, {"key", "Gameplay::Ann"}, {"timeout", "1"}};
        return Tell(server, lock, asked, phone)["new_lock"] != Json(false);
    };

    MeetGuest();
    if (HasFatalFailure()) return;
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonFight");
    // Being ready is what takes the lock, so the check that it is held has to come after this.
    ASSERT_TRUE(PassUntil([&] { return session->Local().isReady; }, 10.0));
    EXPECT_FALSE(mayFightElsewhere());
    guest->QuitSession("quit");
    // Whether the player may fight on another device. Only one device at a time may; asking for it already reserves it,
    // so the answer is kept.
    bool mayFight = false;
    EXPECT_TRUE(PassUntil([&] { return mayFight |= mayFightElsewhere(); }, 10.0));
}
