// Presses everything at every moment of fights and drills, with one device after the other, pauses, leaves and goes on
// at random, while notices come and the window changes. Each fight must begin and end once, and the player must always
// return home, where all is as it was. The same inputs must always make the same fight again.
//     SEED=7 FIGHTS=50 build/game_tests --gtest_filter=WildFights.*
#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/drills/DrillMatch.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchChoice.h"
#include "fight/kinds/eMatchType.h"
#include "game/ManyHands.h"
#include "game/Newcomer.h"
#include "game/RemoteSwitches.h"
#include "game/StartedGame.h"
#include "items/kinds/eTeamManagerName.h"
#include "player/PlayerData.h"
#include "player/drills/ScenarioDB.h"
#include "player/progress/PlayerProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "support/ArmedRun.h"
#include "support/Asked.h"
#include "support/Dice.h"
#include "support/KeyPlayer.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"

#include <deque>

namespace {

using State = UIManager::GameState;

class WildFights : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        StartGame();
        // makes the game save which wrestlers are in a fight
        RemoteSwitches::Get().EnableInjureCharacteronForceQuit = true;
    }

    void Begin()
    {
        m_way.clear();
        m_told.clear();
        m_isDrill = Draw(3) == 0;
        if (!m_isDrill) return AnyMatch().Begin();
        const auto& drills = ScenarioDB::Get().scenarios;
        DrillMatch::Launch(drills[static_cast<size_t>(Draw(drills.size()))], Difficulty::Beginner);
    }

    MatchChoice AnyMatch()
    {
        constexpr eMatchType rules[] = {eMatchType::STANDARD,   eMatchType::NoDQ,    eMatchType::SUBMISSION,
                                        eMatchType::LADDER,     eMatchType::EVENT_B, eMatchType::CAGE,
                                        eMatchType::ELIMINATION};
        MatchChoice choice;
        choice.SetSize(1 + Draw(MatchChoice::largestTeam));
        choice.SetRules(rules[Draw(std::size(rules))]);
        return choice;
    }

    /// Gives the player a high level and some of the best wrestlers, who have most abilities.
    void GrowUp()
    {
        constexpr int highLevel = 40, copies = 5;
        PlayerData& player = PlayerData::Current();
        player.m_XpLevels.m_CurrentXpLevel = highLevel;
        const auto& roster = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
        for (int left = 5; left > 0; --left) {
            const auto& [key, original] = *std::next(roster.begin(), Draw(roster.size()));
            if (original->m_disableCharacter) continue;
            player.AddedCharactersToOwnedList(key.characterNames, key.rarity, copies, "");
            player.GetOwnedCharacterDetails(key.characterNames, key.rarity)->InitCharacterDetailsForMaxRankAndLevel();
        }
        player.m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Baron, 1);
    }

    /// Makes the next fight record its inputs or play them again. In both cases, each step is taken back and repeated.
    static void Arm(const std::string& mode)
    {
        DeterminismArmFile arm = ArmedWithSyncTest(mode);
        arm.fightLiveFrame = 0; // the fight is shown from its beginning, as players see it
        arm.synctestDeep = false;
        ::Arm(arm);
    }
    static void WatchRecording()
    {
        constexpr int longest = 60 * 150; // frames after which a recording isn't watched any longer
        for (int frame = 0; frame < longest && (DeterminismMode::IsActive || DeterminismArming::Exists()); ++frame)
            UiPlayer::RunFrames();
        DeterminismMode::EndRun("watched");
    }

    /// Plays the fight to its end, or until the player has left it.
    void Fight()
    {
        constexpr int enough = 60 * 120; // frames after which the player leaves the fight
        const int restlessness = 3 + Draw(60);
        std::optional<Newcomer> hands;
        for (int frame = 0; frame < enough && IsInRing() && UIManager::GetStateGame() != State::RESULTS; ++frame) {
            if (frame % 1500 == 0) {
                for (int left = hands ? Newcomer::longestPress : 0; left > 0; --left) {
                    hands->Rest();
                    UiPlayer::RunFrames();
                }
                hands.emplace(static_cast<Newcomer::Device>(Draw(4)), 0.2f * static_cast<float>(Draw(6)));
            }
            hands->Play();
            UiPlayer::RunFrames();
            if (UIManager::GetStateGame() == State::PAUSE) PressSomething();
            if (Draw(1000) < restlessness) DoAnything();
        }
    }

    void GoHome()
    {
        constexpr int enough = 300;
        for (int presses = 0; presses < enough && IsInRing(); ++presses) {
            UiPlayer::RunFrames(1 + Draw(40));
            if (Draw(2) == 0 && GiveUp()) continue;
            if (Draw(3) > 0 || !PressSomething()) m_keys.Press(Draw(2) == 0 ? Key::Escape : Key::Enter);
        }
        EXPECT_FALSE(IsInRing()) << "nothing leads out of the ring after" << Way();
        if (IsInRing()) GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
        const auto isThere = [] {
            return GameManager::m_state == eGameState::MENU && !UIManager::GetInstance()->_pnlLoading->GetActive();
        };
        for (int frame = 0; frame < 20'000 && !isThere(); ++frame) {
            UiPlayer::RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        UiPlayer::RunSeconds(1.0f);
        while (PopupManager::GetInstance()->GetPopupActive()) PopupManager::GetInstance()->DeactivatePopup();
    }

    void LookAround()
    {
        EXPECT_EQ(Time::Scale(), 1.0f) << Way();
        EXPECT_FALSE(KRN::isPaused()) << Way();
        EXPECT_FALSE(PlayerProgressionData::Current().m_unFinishedFightData.RelaunchingFromForceKilled) << Way();
        // What is expected of each fight: the player may have gone on to another one, but each begins and ends once.
        const std::string once = "begun ended ";
        for (std::string left = m_told; !m_isDrill && !left.empty(); left.erase(0, once.size()))
            ASSERT_EQ(left.substr(0, once.size()), once) << m_told << Way();
    }

    std::string Way() const
    {
        std::string all;
        for (const std::string& deed : m_way) all += deed;
        return all;
    }
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(m_dice); }

private:
    static bool IsInRing() { return GameManager::m_state == eGameState::GAME; }

    void Tell(const std::string& deed)
    {
        constexpr size_t remembered = 15;
        m_way.push_back("\n  " + deed + " -> " + EnumText(UIManager::GetStateGame()));
        if (m_way.size() > remembered) m_way.pop_front();
    }

    /// Makes the next press on the way out of a fight. Returns false if the fight must be paused first, or is over.
    bool GiveUp()
    {
        const Ref<PopupManager> popups = PopupManager::GetInstance();
        const SceneObject* wanted = nullptr;
        if (popups->GetActivePopupTag() == "GameQuitPopup")
            wanted = &UiPlayer::Find(*popups->GetPopup<PanelPopupYesNo>(), "objButtonNegative");
        else if (UIManager::GetStateGame() == State::PAUSE && !popups->GetPopupActive())
            wanted = &UiPlayer::Find(*UIManager::GetInstance()->_pnlGamePause, "buttonQuit");
        if (!wanted) return false;
        UiPlayer::Click(*wanted);
        Tell("gives up");
        return true;
    }

    bool PressSomething()
    {
        std::vector<TouchArea*> areas = Reach::AllReachable();
        std::erase_if(areas, [](const TouchArea* area) {
            const SceneObject* top = UiPointer::ObjectAt(Reach::MiddleOf(*area));
            return !area->Object().Get<Button>() || !top || !top->IsBelow(area->Object());
        });
        if (areas.empty()) return false;
        const SceneObject& wanted = areas[static_cast<size_t>(Draw(areas.size()))]->Object();
        const std::string name = wanted.Path();
        UiPlayer::Click(wanted);
        Tell("presses " + name);
        return true;
    }

    void DoAnything()
    {
        switch (Draw(5)) {
        case 0:
        case 1:
            return Tell(m_others.Interrupt());
        case 2:
            Loop::Frame(Draw(2) == 0 ? 0.4f : 6.0f);
            return Tell("the player's machine stands still");
        case 3:
            m_keys.Press(Key::Escape);
            return Tell("back");
        default:
            PressSomething();
        }
    }

    std::mt19937 m_dice = NewDice();
    KeyPlayer m_keys;
    ManyHands m_others{m_dice, m_keys};
    std::deque<std::string> m_way;
    bool m_isDrill = false;
    std::string m_told;
    const Connection m_begins = LevelManager::OnFightStart.Connect([this] { m_told += "begun "; });
    const Connection m_ends = LevelManager::OnMatchEnded.Connect([this](double, bool) { m_told += "ended "; });
};

}

TEST_F(WildFights, BeginAndEndOnceAndLeadHome)
{
    for (int left = Asked("FIGHTS", 4); left > 0 && !HasFailure(); --left) {
        Begin();
        Fight();
        GoHome();
        LookAround();
    }
    Input::RemoveAll();
}

/// Pauses, a slow machine, repeated steps and other fights in between must not change a fight that is played again. The
/// test takes back what the player has won since: a new manager's abilities would change the fight, and so would a
/// higher level, since opponents spare beginners.
TEST_F(WildFights, AreTheSameWhenTheirInputsArePlayedAgain)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentTotalXp = 1; // as if the player had won before; otherwise, the opponent would be weaker
    if (Draw(2) == 0) GrowUp();
    for (int left = Asked("FIGHTS", 1); left > 0 && !HasFailure(); --left) {
        const MatchChoice match = AnyMatch();
        const std::tuple before(player.m_ownedCharacters, player.m_ownedTeamManagers, player.m_XpLevels);
        Arm(DeterminismArmFile::ModeRecord);
        match.Begin();
        Fight();
        DeterminismMode::EndRun("fought");
        GoHome();
        const std::string way = Way();
        Begin();
        Fight();
        GoHome();
        const RunLogData recorded = LogOf(DeterminismArmFile::ModeRecord);
        if (recorded.RoundBeganAt < 0) continue; // the player left before the bell
        std::tie(player.m_ownedCharacters, player.m_ownedTeamManagers, player.m_XpLevels) = before;
        Arm(DeterminismArmFile::ModeReplay);
        match.Begin();
        WatchRecording();
        const CompareResult result = DeterminismLogComparer::Compare(recorded, LogOf(DeterminismArmFile::ModeReplay));
        EXPECT_EQ(result.Verdict, CompareVerdict::Identical) << result.Summary(Time::FixedDelta()) << way;
        GoHome();
    }
    Input::RemoveAll();
}
