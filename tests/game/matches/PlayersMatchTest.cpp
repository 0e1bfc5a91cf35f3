// A match as a player sees it: from the menu's button to the bell, the result, and back to the menu.
#include "core/balancing/GameVariables.h"
#include "core/input/DeviceInUse.h"
#include "engine/anim/Animator.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Camera.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/UiBounds.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GameplayDebugLogger.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchChoice.h"
#include "fight/flow/QuestMatch.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"
#include "fight/hud/PanelGamePlayerTagObject.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/hud/debug/PanelGamePause.h"
#include "fight/hud/manager/PanelGameManagerObject.h"
#include "fight/hud/manager/ePowerStatsAction.h"
#include "fight/hud/notices/FightTips.h"
#include "fight/hud/notices/PanelGameNotification.h"
#include "fight/hud/quicktime/PanelGameQTECircle.h"
#include "fight/hud/quicktime/PanelGameQTEMatch.h"
#include "fight/hud/quicktime/PanelGameQTEMatchObject.h"
#include "fight/hud/results/ResultsScreen.h"
#include "fight/hud/results/WinnerBar.h"
#include "fight/input/PanelGameInput.h"
#include "fight/kinds/eButton.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/ModifierController.h"
#include "fight/presentation/WeaponScript.h"
#include "fight/presentation/ropes/RopeController.h"
#include "fight/presentation/ropes/RopeScript.h"
#include "fight/teams/ManagerPower.h"
#include "fight/teams/TagManager.h"
#include "game/StartedGame.h"
#include "items/kinds/eTeamManagerName.h"
#include "localmp/lockstep/LocalMpLockstepQte.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Happening.h"
#include "roster/Warehouse.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/managers/TeamManager.h"
#include "screens/frame/PanelPopupLevelUp.h"
#include "screens/home/HomeGreetings.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/home/PanelPopupMatch.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <gmock/gmock.h>
#include <map>
#include <set>

using testing::AllOf;
using testing::HasSubstr;

namespace {

using State = UIManager::GameState;

/// Notes what happens in a match.
struct Witness
{
    std::string count; // the numbers that are counted down before the bell
    int starts = 0, ends = 0;
    const KRNCharacterInfo* winner = nullptr;
    const KRNCharacterInfo* healthier = nullptr; // the fighter with more health when the time was over

    Connection hears[4] = {
        ArenaManager::OnSetBigScreenCountEvent.Connect([this](int number) {
            if (starts == 0) count += std::to_string(number);
        }),
        LevelManager::OnFightStart.Connect([this] { ++starts; }), KRN::OnGameEnds.Connect([this](auto* won, auto*) {
            winner = won;
            ++ends;
        }),
        KRN::OnTimeOver.Connect([this] { healthier = Health(1) > Health(2) ? KRN::GetPlayer1() : KRN::GetPlayer2(); })};

    static float Health(int player) { return KRN::GetControlsScript(player)->m_healthManager->FactorHealth(); }
};

using UiPlayer::RunUntil;

/// Runs up to the opponent, who stands and waits, and strikes until a hit does damage.
bool LandHit()
{
    TindraRandomAI& opponent = *TindraRandomAI::Of(2);
    opponent.DisableAIDecisions(true);
    const bool hasHit = RunUntil(
        [frame = 0]() mutable {
            if (++frame % 20 == 0)
                Decisions::AddPress(1, KRN::p1ControlsScript->normalizedDistance > 0.2f ? eButton::DASH_FORWARD
                                                                                        : eButton::TAP);
            return Witness::Health(2) < 1.0f;
        },
        30.0f);
    opponent.DisableAIDecisions(false);
    return hasHit;
}

int TrainingWeights()
{
    int count = 0;
    for (const ItemInfo& item :
         PlayerData::Current().m_inventory->m_ItemsInventory.GetItems(eItemCategory::CHAR_LEVELUP_MATERIAL))
        count += item.Quantity;
    return count;
}

/// Plays a match from its first frame to its results.
template <class Begin> void Fight(Begin begin)
{
    Witness match;
    const PlayerData& player = PlayerData::Current();
    const int64_t xpBefore = player.m_XpLevels.m_CurrentTotalXp;
    const int weightsBefore = TrainingWeights();
    begin();
    ASSERT_TRUE(RunUntil([&] { return match.count == "32"; }, 30.0f));
    UiPlayer::RunSeconds(0.4f);
    UiPlayer::Picture("count-down");
    ASSERT_TRUE(RunUntil([&] { return match.starts > 0; }, 30.0f));
    EXPECT_EQ(GameManager::Mode(), eGameMode::QUEST);
    EXPECT_EQ(match.count, "321");
    EXPECT_EQ(UIManager::GetStateGame(), State::FIGHT);
    ASSERT_TRUE(LandHit());
    UiPlayer::Picture("hit");

    KRN::SetTimer(0.5f);
    ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::RESULTS; }, 60.0f));
    EXPECT_EQ(match.ends, 1);
    EXPECT_EQ(match.winner, match.healthier);
    const bool hasWon = match.winner == KRN::GetPlayer1();
    EXPECT_EQ(player.m_XpLevels.m_CurrentTotalXp - xpBefore, hasWon ? 60 : 0);
    EXPECT_GE(TrainingWeights() - weightsBefore, hasWon ? 2 : 0) << "a new level brings more";
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(GameManager::Manager<PlayerSaveData>()->Data()["Xp_Level"].Text(), player.m_XpLevels.Pack());

    auto* results = Scenes::FindComponent<ResultsScreen>();
    ASSERT_TRUE(results);
    EXPECT_EQ(UiPlayer::IsShown(*results, "objVictory"), hasWon);
    UiPlayer::RunSeconds(2.0f);
    UiPlayer::Picture("results");
}

void Press(const char* button)
{
    if (const auto level = PopupManager::GetInstance()->GetPopup<PanelPopupLevelUp>()) {
        UiPlayer::RunSeconds(4.0f); // waits until the rewards have come
        UiPlayer::Click(*level, "areaClose");
        UiPlayer::RunSeconds(3.0f);
    }
    UiPlayer::Click(*Scenes::FindComponent<ResultsScreen>(), button);
}

}

using PlayersMatch = GameTest;

TEST_F(PlayersMatch, GoesFromTheMenuOverTheBellToItsResultAndBackTwice)
{
    StartGame();
    UiPlayer::RunSeconds(1.5f);
    for (int match = 0; match < 2 && !HasFatalFailure(); ++match) {
        Fight([] {
            UiPlayer::Click(*Scenes::FindComponent<PanelMenuHome>(), "buttonFight");
            UiPlayer::RunSeconds(0.3f);
            UiPlayer::Picture("choice");
            UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupMatch>(), "buttonCenter");
        });
        Press("buttonMenu");
        ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
        UiPlayer::RunSeconds(1.5f); // waits until the menu's buttons have slid in
    }
}

TEST_F(PlayersMatch, IsFollowedByTheNextOne)
{
    StartGame();
    GameplayDebugLogger::isOn = true;
    Fight([] { MatchChoice().Begin(); });
    GameplayDebugLogger::isOn = false;
    EXPECT_THAT(GameplayDebugLogger::CombinedLogsStr(),
                AllOf(HasSubstr("AI Type: TindraRandomAI"), HasSubstr("Opponent Char: ")));
    GameplayDebugLogger::ClearLogs();
    if (!HasFatalFailure()) Fight([] { Press("buttonNext"); });
}

TEST_F(PlayersMatch, KeepsWhatTasksHaveCountedWhereTheGameMayEnd)
{
    StartGame();
    Witness match;
    MatchChoice().Begin();
    ASSERT_TRUE(RunUntil([&] { return match.starts > 0; }, 30.0f));
    UiPlayer::RunSeconds(1.0f); // waits until everything that the start has changed is written
    const std::string before = Preferences::GetText("dailyQuestData");
    Happening::OnDone(
        {.type = eQuestTaskTypes::PERFORM_ACTION, .kind = static_cast<int>(eTaskAction::STRIKES_SUCCESS)});
    GameManager::m_instance->OnPause(true);
    EXPECT_NE(Preferences::GetText("dailyQuestData"), before);
}

namespace {

QuestMatch::Squad SquadOf(std::initializer_list<const char*> names)
{
    QuestMatch::Squad squad;
    for (const char* name : names)
        squad.push_back(
            Warehouse::Current().m_CharMasterCollection.GetCharacterDetailsNameString(name)->ForQuickMatch());
    return squad;
}

/// Begins a match with these teams and waits for the bell.
template <class... Rules> bool BeginMatch(const Witness& match, const QuestMatch::Squad& players,
                                          const QuestMatch::Squad& opponents, Rules... rules)
{
    QuestMatch::Begin(players, opponents, rules...);
    return RunUntil([&] { return match.starts > 0; }, 30.0f);
}
bool BeginOneOnOne(const Witness& match) { return BeginMatch(match, SquadOf({"Titan"}), SquadOf({"Falcon"})); }

bool CanFight(int player)
{
    const ControlsScript& fighter = *KRN::GetControlsScript(player);
    return !fighter.currentMove && fighter.currentState == PossibleStates::Stand;
}

/// Whether the player's fighter is near enough for a hold. If not, walks towards the opponent.
bool CanGrab()
{
    if (!CanFight(1) || !CanFight(2)) return false;
    if (KRN::p1ControlsScript->normalizedDistance < 0.19f) return true;
    Decisions::AddPress(1, eButton::DASH_FORWARD);
    return false;
}

}

TEST_F(PlayersMatch, LetsPartnersChangePlacesInTheRing)
{
    StartGame();
    Witness match;
    const QuestMatch::Squad players = SquadOf({"Titan", "Falcon"});
    players[1]->m_CurrentHealthFactor = 0.5f;
    ASSERT_TRUE(BeginMatch(match, players, SquadOf({"Oak", "Baker"})));
    const TagManager& teams = TagManager::Current();
    TindraRandomAI::Of(2)->Hold(true);
    ASSERT_TRUE(RunUntil([] { return CanFight(1); }, 10.0f));
    UiPlayer::Drag(UiPlayer::Find(*Scenes::FindComponent<PanelGamePlayer>(), "tagOpponent1"), Vec2(0.0f), 1);
    UiPlayer::Release();
    UiPlayer::RunSeconds(4.0f);
    EXPECT_EQ(teams.m_playerTagTeam->m_currentPlayerIndex, 0)
        << "the player has pressed the opponent's partner, so the player's own team shouldn't change places";
    for (int partner : {1, 0}) {
        ASSERT_TRUE(RunUntil([] { return CanFight(1) && Hands::Of(1).CanCallPartner(); }, 10.0f));
        Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(PanelGameInput::Wish::Tag), partner);
        ASSERT_TRUE(RunUntil([&] { return teams.m_playerTagTeam->m_currentPlayerIndex == partner; }, 10.0f));
        // The partner must enter the ring with the health that this wrestler had before the match.
        EXPECT_NEAR(Witness::Health(1), partner == 1 ? 0.5f : 1.0f, 0.01f);
        KRN::p1ControlsScript->MyEnergySystem()->fillEnergy();
        PanelGameInput::OnAttemptSpecialEvent(eButton::MOVE_3);
        UiPlayer::RunSeconds(0.1f);
        EXPECT_EQ(Scenes::FindComponent<FightTips>()->Shown(), FightTips::Tip::Changing);
        UiPlayer::Picture("partner_" + std::to_string(partner));
        ASSERT_TRUE(RunUntil([] { return CanFight(1); }, 10.0f));
    }
    const SceneObject& partner = UiPlayer::Find(*Scenes::FindComponent<PanelGamePlayer>(), "tagPlayer1");
    for (const State state : {State::EVENT, State::FIGHT}) {
        UIManager::OnGameUITransitionEvent(state);
        UiPlayer::RunFrames(2);
        EXPECT_EQ(UiPointer::ObjectAt(UiRoot::WorldToScreen(partner.Position())) == nullptr, state == State::EVENT)
            << "a tap during a pin is for the pin, wherever it is";
    }
    ASSERT_TRUE(RunUntil([] { return CanFight(2); }, 10.0f));
    TindraRandomAI::Of(2)->ForceAITagOut();
    ASSERT_TRUE(RunUntil([&] { return teams.m_opponentTagTeam->m_currentPlayerIndex == 1; }, 10.0f));
    ASSERT_TRUE(RunUntil([] { return CanFight(2); }, 10.0f));
    ASSERT_TRUE(LandHit());
    KRN::SetTimer(0.5f);
    ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::RESULTS; }, 60.0f));
    EXPECT_EQ(match.ends, 1);
}

/// No partner may be called when a special has ended but the fighters haven't stood up yet.
TEST_F(PlayersMatch, CallsNoPartnerUntilBothAreUp)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginMatch(match, SquadOf({"Titan", "Falcon"}), SquadOf({"Oak", "Baker"})));
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    const auto answer = [](int attacker, bool MoveInfo::* stage) {
        std::string told;
        const Connection hears = NoticeEvents::OnUpdateActionEvent.Connect(
            [&](int, const auto&, float, std::string_view what) { told = what; });
        ControlsScript& fighter = *KRN::GetControlsScript(attacker);
        EXPECT_TRUE(RunUntil(CanGrab, 20.0f));
        fighter.MyEnergySystem()->fillEnergy();
        fighter.opControlsScript->MyEnergySystem()->m_energy = 0.0f;
        Decisions::AddPress(attacker, eButton::MOVE_3);
        EXPECT_TRUE(RunUntil([&] { return fighter.currentMove && (*fighter.currentMove).*stage; }, 10.0f));
        Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(PanelGameInput::Wish::Tag), 1);
        UiPlayer::RunSeconds(0.1f);
        return told;
    };
    EXPECT_EQ(answer(1, &MoveInfo::m_isStandupType), "k_TAG_ON_MAT");
    EXPECT_EQ(answer(2, &MoveInfo::m_isPinType), "k_TAG_ON_MAT") << "the sergeant pins right away";
}

/// A beginner must not suffer two signatures or supers in a row. Here the beginner never has energy for a reversal, and
/// the computer always has enough for these specials.
TEST_F(PlayersMatch, BringsABeginnerNoTwoGreatSpecialsInARowThatNobodyCouldReverse)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    std::string played;
    ControlsScript& opponent = *KRN::GetControlsScript(2);
    const Connection hears = opponent.m_callBackMgr->Del_OnSetMove.Connect([&](const Ptr<MoveInfo>& move) {
        const Ptr<Card> card = opponent.GetCurrentCard();
        if (!move || !card || move->m_reversalType != eReversalResult::INIT_1 || move->m_isPinType) return;
        played +=
            card->m_specialTier == eCardTier::SP_SIGNATURE || card->m_specialTier == eCardTier::SP_SUPER ? 'G' : 's';
    });
    RunUntil(
        [&] {
            KRN::p1ControlsScript->MyEnergySystem()->m_energy = 0.0f;
            opponent.MyEnergySystem()->fillEnergy();
            for (ControlsScript* fighter : {KRN::p1ControlsScript.Get(), &opponent})
                fighter->m_healthManager->m_CurrentHealth = fighter->m_healthManager->m_FullHealth;
            KRN::SetTimer(60.0f);
            return played.size() >= 8;
        },
        180.0f);
    EXPECT_THAT(played, HasSubstr("G"));
    EXPECT_THAT(played, testing::Not(HasSubstr("GG")));
}

TEST_F(PlayersMatch, HasAnotherRoundAfterADraw)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    KRN::SetTimer(0.5f);
    ASSERT_TRUE(RunUntil([&] { return match.starts > 1; }, 30.0f));
    UiPlayer::Picture("second_round");
    EXPECT_EQ(match.ends, 0);
    ASSERT_TRUE(LandHit());
    KRN::SetTimer(0.5f);
    ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::RESULTS; }, 60.0f));
    EXPECT_EQ(match.ends, 1);
    EXPECT_EQ(match.winner, KRN::GetPlayer1());
}

TEST_F(PlayersMatch, ExplainsTheWarningsBesideThePlayersHealth)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    TindraRandomAI::Of(2)->Hold(true);
    HealthManager& own = *KRN::p1ControlsScript->m_healthManager;
    const float weak = own.m_FullHealth * GameVariables::Instance().GameplayVariables.PIN_HEALTH_QTE;
    for (const auto& [health, tip] : {std::pair(weak, FightTips::Tip::InDanger), {0.0f, FightTips::Tip::LastChance}}) {
        own.m_CurrentHealth = health;
        EXPECT_TRUE(RunUntil([tip] { return Scenes::FindComponent<FightTips>()->Shown() == tip; }, 5.0f)) << health;
        UiPlayer::Picture("danger-" + EnumText(tip));
    }
}

TEST_F(PlayersMatch, HasChairsAndTablesWhereAnythingGoes)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginMatch(match, SquadOf({"Titan"}), SquadOf({"Falcon"}), eDifficulty::EASY, eMatchType::NoDQ));
    EXPECT_EQ(Scenes::FindComponent<FightTips>()->Shown(), FightTips::Tip::Weapons);
    const auto seen = [](int player, eButton button) {
        return KRN::GetControlsScript(player)->GetMyMoveMap()->GetCard(button)->m_myButton;
    };
    for (const int player : {1, 2}) EXPECT_EQ(seen(player, eButton::MOVE_3), eMyButton::Chair_Shot) << player;
    EXPECT_EQ(seen(2, eButton::MOVE_2), eMyButton::Ladder_Splash);
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    ControlsScript& fighter = *KRN::GetControlsScript(1);
    const auto isAnyInRing = [] {
        return !Scenes::FindComponents<WeaponScript>().empty() || !Scenes::FindComponents<ModifierController>().empty();
    };
    for (eMyButton move : {eMyButton::Chair_Shot, eMyButton::Press_Slam}) {
        ASSERT_TRUE(RunUntil(CanGrab, 20.0f));
        EXPECT_FALSE(isAnyInRing());
        const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
        const Ptr<Card> card = map->GetCardFromDeckByMyButton(move);
        ASSERT_TRUE(card) << EnumText(move);
        map->SetSpecialSlot(eButton::MOVE_1, card);
        fighter.MyEnergySystem()->fillEnergy();
        Decisions::AddPress(1, eButton::MOVE_1);
        ASSERT_TRUE(RunUntil(isAnyInRing, 10.0f)) << EnumText(move);
        for (int part = 1; part <= 4; ++part) {
            UiPlayer::RunSeconds(0.4f);
            UiPlayer::Picture(EnumText(move) + std::to_string(part));
        }
    }
}

/// Gives this player's wrestler the energy for an ankle lock and begins it; the opponent can't reverse it.
static void BeginHold(int player)
{
    Witness match;
    ASSERT_TRUE(BeginMatch(match, SquadOf({"Juniper"}), SquadOf({"Juniper"})));
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    ASSERT_TRUE(RunUntil(CanGrab, 20.0f));
    ControlsScript &attacker = *KRN::GetControlsScript(player), &held = *attacker.opControlsScript;
    const Ptr<MoveMapBase> map = attacker.GetMyMoveMap();
    map->SetSpecialSlot(eButton::MOVE_1, map->GetCardFromDeckByMyButton(eMyButton::Ankle_Lock));
    attacker.MyEnergySystem()->fillEnergy();
    held.MyEnergySystem()->m_energy = 0.0f;
    held.m_healthManager->m_FullHealth = held.m_healthManager->m_CurrentHealth = attacker.m_healthManager->m_FullHealth;
    Decisions::AddPress(player, eButton::MOVE_1);
}

/// A player who is quick with the arrows holds the opponent for longer, but an opponent with full health must still get
/// free.
TEST_F(PlayersMatch, IsntOverAfterOneHoldOfAFreshOpponent)
{
    constexpr float betweenArrows = 0.3f; // seconds from one press to the next
    StartGame();
    BeginHold(1);
    const auto isHeld = [] { return QuickTimeEvents::_running.type == QTEInfo::EventType::SUBMISSION; };
    ASSERT_TRUE(RunUntil(isHeld, 10.0f));
    auto& arrows = *Scenes::FindComponent<PanelGameQTEMatch>();
    for (int i = 0; i < 200 && isHeld(); ++i) {
        UiPlayer::RunSeconds(betweenArrows);
        if (const auto* next = arrows.Next()) arrows.OnControllerSwipe(next->Direction());
    }
    EXPECT_GT(Witness::Health(2), 0.4f);
    EXPECT_LT(Witness::Health(2), 0.7f);
}

/// The player begins a hold with a key, and goes on with the mouse. The game must then explain the mouse.
TEST_F(PlayersMatch, TellsHowToAnswerAHoldWithTheDeviceInUse)
{
    StartGame();
    Input::Add<Keyboard>();
    DeviceInUse::SwitchToIfConnected(DeviceKind::Keyboard);
    BeginHold(1);
    ASSERT_TRUE(RunUntil([] { return QuickTimeEvents::_running.type == QTEInfo::EventType::SUBMISSION; }, 10.0f));
    const auto& arrows = *Scenes::FindComponent<PanelGameQTEMatch>();
    EXPECT_EQ(arrows.labelTask->Text(), Texts::Get("k_TIP_Grip"));
    EXPECT_TRUE(arrows.hint->IsActive());
    DeviceInUse::SwitchToIfConnected(DeviceKind::Mouse);
    EXPECT_EQ(arrows.labelTask->Text(), Texts::Get("k_TIP_Grip_MOUSE"));
    EXPECT_FALSE(arrows.hint->IsActive());
}

TEST_F(PlayersMatch, SaysThatAHoldIsOverOnceItHurtsNoMore)
{
    StartGame();
    BeginHold(2);
    float health = 0.0f;
    const Connection hears =
        NoticeEvents::OnUpdateActionEvent.Connect([&](int player, const auto&, float, std::string_view what) {
            if (player == 1 && what == "k_HOLD_OVER") health = Witness::Health(1);
        });
    ASSERT_TRUE(RunUntil([&] { return health > 0.0f; }, 30.0f));
    UiPlayer::Picture("hold-over");
    ASSERT_TRUE(RunUntil([] { return !KRN::p2ControlsScript->currentMove; }, 10.0f));
    EXPECT_GE(Witness::Health(1), health);
}

TEST_F(PlayersMatch, TellsWhatASignBelowTheHealthIsWhenItIsPressed)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    const auto signs = Scenes::FindComponents<PanelGamePlayerAbilityObject>();
    const auto active = std::ranges::find_if(signs, [](const auto& sign) { return sign->Active(); });
    ASSERT_NE(active, signs.end()) << "Falcon always has one";
    UiPlayer::Click((*active)->Object());
    UiPlayer::RunSeconds(0.3f);
    EXPECT_TRUE(PanelTooltip::IsActive());
    UiPlayer::Picture("ability-named");
}

TEST_F(PlayersMatch, ShowsTheLaddersBarBesideTheDamage)
{
    StartGame();
    MatchChoice choice;
    choice.SetRules(eMatchType::LADDER);
    choice.Begin();
    ASSERT_TRUE(RunUntil([] { return KRN::newRoundCasted && UIManager::GetStateGame() == State::FIGHT; }, 60.0f));
    const UIManager& screens = *UIManager::GetInstance();
    const SceneObject& bar = *screens._pnlGamePlayer->Get<PanelGamePlayer>()->objLadder;
    const SceneObject& number = *screens._pnlGameNotification->Get<PanelGameNotification>()->objDamageOpponent;
    ASSERT_TRUE(RunUntil([&] { return bar.IsActive() && !KRN::IsInSpecial(); }, 10.0f));
    NoticeEvents::OnUpdateDamageEvent(2, -270, NoticeEvents::HitMark::Critical, false);
    for (int frame = 0; frame < 40; ++frame) {
        UiPlayer::RunFrames();
        ASSERT_GE(UiBounds::InParent(number).x, UiBounds::InParent(bar).z) << frame;
        if (frame == 10) UiPlayer::Picture("ladder-number");
    }
}

TEST_F(PlayersMatch, GivesOneHintAtATimeInALadderMatch)
{
    StartGame();
    Preferences::DeleteAll();
    MatchChoice choice;
    choice.SetRules(eMatchType::LADDER);
    choice.Begin();
    ASSERT_TRUE(RunUntil([] { return KRN::newRoundCasted && UIManager::GetStateGame() == State::FIGHT; }, 60.0f));
    const SceneObject& bar = *Scenes::FindComponent<PanelGamePlayer>()->objLadder;
    const auto& tips = *Scenes::FindComponent<FightTips>();
    ASSERT_TRUE(RunUntil([&] { return bar.IsActive() && tips.box->IsActive(); }, 10.0f));
    UiPlayer::Picture("ladder-hint");
    EXPECT_THAT(tips.labelTip->Text(), testing::HasSubstr("climbs"));
    EXPECT_TRUE(bar.GetAllInChildren<Label>().empty()) << "a second hint would stand right above the first";
}

/// The player presses the key each time the circle on the screen is at its target. Each of these presses must kick the
/// opponent below.
TEST_F(PlayersMatch, KicksTheOpponentWhoShakesTheLadder)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginMatch(match, SquadOf({"Titan"}), SquadOf({"Falcon"}), eDifficulty::EASY, eMatchType::LADDER));
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    // Parts of their health that both fighters have lost: the one who has lost less climbs.
    for (const auto& [player, lost] : {std::pair(1, 0.3f), {2, 0.5f}}) {
        HealthManager& health = *KRN::GetControlsScript(player)->m_healthManager;
        health.ApplyDirectDamage(lost * health.m_FullHealth);
    }
    const auto& circle = *Scenes::FindComponent<PanelGameQTECircle>(true);
    ASSERT_TRUE(RunUntil([&] { return circle.Object().IsActive(); }, 30.0f));
    Keyboard& keyboard = Input::Add<Keyboard>();
    for (int kick : {1, 2}) {
        const float before = Witness::Health(2);
        ASSERT_TRUE(RunUntil([&] { return !circle.IsOnTarget(); }, 5.0f));
        ASSERT_TRUE(RunUntil([&] { return circle.IsOnTarget(); }, 5.0f));
        keyboard.Press(Key::Space);
        UiPlayer::RunFrames(3);
        keyboard.Release(Key::Space);
        EXPECT_TRUE(RunUntil([&] { return Witness::Health(2) < before - 0.19f; }, 2.0f)) << kick;
    }
    Input::RemoveAll();
}

TEST_F(PlayersMatch, HasGoldenRopesAtASpecialShow)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    auto* ropes = Scenes::FindComponent<RopeController>();
    ASSERT_TRUE(ropes && ropes->m_ZOVMat);
    const auto shown = [&] { return ropes->m_backRope->m_ropes.front()->materials.front(); };
    EXPECT_NE(shown(), ropes->m_ZOVMat);
    GameManager::m_instance->m_currentEpisode->m_showType = eShowType::SPECIAL_1;
    ropes->OnStarted();
    EXPECT_EQ(shown(), ropes->m_ZOVMat);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("golden-ropes");
}

TEST_F(PlayersMatch, IsSeenAgainBehindItsResults)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    ASSERT_TRUE(LandHit());
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    ControlsScript& fighter = *KRN::GetControlsScript(1);
    fighter.MyEnergySystem()->fillEnergy();
    ASSERT_TRUE(RunUntil([] { return CanFight(1) && CanFight(2); }, 10.0f));
    Decisions::AddPress(1, eButton::MOVE_3);
    ASSERT_TRUE(RunUntil(
        [&] { return fighter.currentMove && fighter.currentMove->m_reversalType == eReversalResult::SUCCESS; }, 10.0f));
    KRN::SetTimer(0.5f);
    ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::RESULTS; }, 60.0f));
    EXPECT_TRUE(RunUntil([&] { return fighter.isReplaying && fighter.currentMove; }, 2.0f));
    UiPlayer::RunSeconds(2.0f);
    UiPlayer::Picture("replay");
    EXPECT_TRUE(fighter.isReplaying);
    Press("buttonMenu");
    EXPECT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
}

TEST_F(PlayersMatch, LetsAPartnerInBootFirst)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginMatch(match, SquadOf({"Titan", "Falcon"}), SquadOf({"Oak", "Baker"})));
    const TagManager& teams = TagManager::Current();
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    ASSERT_TRUE(RunUntil(CanGrab, 30.0f));
    const SceneObject& sign = *Scenes::FindComponent<PanelGamePlayer>()->GamepadTagTarget(1)->objTogether;
    EXPECT_FALSE(sign.IsActive()) << "without energy they just change places";
    KRN::p1ControlsScript->MyEnergySystem()->fillEnergy();
    UiPlayer::RunFrames(2);
    EXPECT_TRUE(sign.IsActive());
    HealthManager& health = *KRN::p2ControlsScript->m_healthManager;
    // so much health that the joint strike doesn't lead to a pin
    health.m_FullHealth = health.m_CurrentHealth = 5000.0f;
    UiPlayer::Click(sign);
    int picture = 0;
    ASSERT_TRUE(RunUntil(
        [&, frame = 0]() mutable {
            if (++frame % 60 == 15) UiPlayer::Picture("hand_over_" + std::to_string(picture++));
            return teams.m_playerTagTeam->m_currentPlayerIndex == 1;
        },
        10.0f));
    EXPECT_LT(Witness::Health(2), 1.0f);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("hand_over_" + std::to_string(picture));
    ASSERT_TRUE(RunUntil([] { return CanFight(1) && CanFight(2); }, 10.0f));
    UiPlayer::Picture("hand_over_back");
    KRN::SetTimer(0.5f);
    EXPECT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::RESULTS; }, 60.0f)) << "time goes on";
}

namespace {

/// Watches everybody in and beside the ring in each frame, and notes what looks odd.
class Onlooker
{
public:
    std::set<std::string> odd;

private:
    void Look()
    {
        const SceneObject& camera = Camera::Main()->Object();
        const float way = glm::distance(std::exchange(m_place, camera.Position()), camera.Position());
        const float turn = glm::dot(std::exchange(m_ahead, camera.Forward()), camera.Forward());
        // whether the camera has jumped to another view instead of moving
        const bool isCut = way > 2.0f || turn < std::cos(Radians(8.0f));
        for (const Animator* figure : Scenes::FindComponents<Animator>()) {
            const SceneObject* head = figure->Object().FindDeep("Head");
            if (!head) continue;
            // the figure's name without the suffix that copies have
            const std::string name = figure->Name().substr(0, figure->Name().find('('));
            if (!figure->FigureSkeleton()) odd.insert(name + " stands in the pose in which the figure was built");
            const auto before = m_heads.try_emplace(name, head->Position()).first;
            const Vec3 last = std::exchange(before->second, head->Position());
            if (!isCut && glm::distance(last, head->Position()) > 0.35f)
                odd.insert(name + " is somewhere else at once");
        }
    }

    std::map<std::string, Vec3> m_heads;
    Vec3 m_place{0.0f}, m_ahead{0.0f}; // the camera's position and direction
    Connection m_sees = Loop::BeforeDraw().Connect([this] { Look(); });
};

}

TEST_F(PlayersMatch, ShowsHowPartnersChangePlaces)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginMatch(match, SquadOf({"Titan", "Falcon"}), SquadOf({"Oak", "Baker"})));
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    const auto call = [](int partner) {
        Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(PanelGameInput::Wish::Tag), partner);
    };
    const auto isInRing = [](int member) {
        return TagManager::Current().m_playerTagTeam->m_currentPlayerIndex == member;
    };
    const Onlooker onlooker;
    ASSERT_TRUE(RunUntil([] { return CanFight(1) && CanFight(2); }, 10.0f));
    call(1);
    ASSERT_TRUE(RunUntil([&] { return isInRing(1); }, 10.0f));
    UiPlayer::RunSeconds(2.0f); // waits until the other partner has walked to the corner

    ASSERT_TRUE(RunUntil([] { return CanGrab() && Hands::Of(1).CanCallPartner(); }, 30.0f));
    KRN::p1ControlsScript->MyEnergySystem()->fillEnergy();
    HealthManager& health = *KRN::p2ControlsScript->m_healthManager;
    // so little health that the joint strike leads to a pin
    health.m_CurrentHealth = 0.25f * (health.m_FullHealth = 5000.0f);
    call(0);
    const auto kicksOut = [&] {
        const auto pin = QuickTimeEvents::_running.type;
        if (pin != QTEInfo::EventType::NULL_) QuickTimeEvents::OnQTEResult(pin, QuickTimeEvents::EventResult::FAIL, 1);
        return pin != QTEInfo::EventType::NULL_;
    };
    ASSERT_TRUE(RunUntil(kicksOut, 20.0f));
    ASSERT_TRUE(RunUntil([&] { return isInRing(0); }, 10.0f));
    UiPlayer::RunSeconds(0.5f);
    EXPECT_THAT(onlooker.odd, testing::IsEmpty());
}

TEST_F(PlayersMatch, SendsAWomanAgainstAWoman)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginMatch(match, SquadOf({"Titan", "Juniper"}), SquadOf({"Falcon", "Granite"})));
    TindraRandomAI::Of(2)->Hold(true);
    const TagManager& teams = TagManager::Current();
    for (int partner : {1, 0}) {
        ASSERT_TRUE(RunUntil([] { return CanFight(1) && CanFight(2) && Hands::Of(1).CanCallPartner(); }, 10.0f));
        Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(PanelGameInput::Wish::Tag), partner);
        ASSERT_TRUE(RunUntil([&] { return teams.m_playerTagTeam->m_currentPlayerIndex == partner; }, 10.0f));
        EXPECT_EQ(teams.m_opponentTagTeam->m_currentPlayerIndex, partner);
    }
    ASSERT_TRUE(RunUntil([] { return CanFight(1) && CanFight(2); }, 10.0f));
    ASSERT_TRUE(LandHit());
}

TEST_F(PlayersMatch, IsLostOnceThePlayerLeavesIt)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    const UIManager& screens = *UIManager::GetInstance();
    UiPlayer::Click(*screens._pnlGamePlayer, "buttonPause");
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(*screens._pnlGamePause, "buttonQuit");
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("leave");
    EXPECT_EQ(match.ends, 0) << "the match shouldn't end before the player has confirmed it";
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "objButtonNegative");
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    EXPECT_EQ(match.ends, 1);
    EXPECT_FALSE(GameManager::m_instance->m_episodeNode->HasWonFight);
    EXPECT_FALSE(HomeGreetings::mayInterrupt) << "news should wait for a better moment";
}

/// The player leaves the match between the count of three and the results. The win must still count.
TEST_F(PlayersMatch, StaysWonThoughThePlayerLeavesItOnceItIsDecided)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    std::string told;
    const Connection hears =
        LevelManager::OnMatchEnded.Connect([&](double, bool hasWon) { told += hasWon ? "won" : "lost"; });
    KRN::p1ControlsScript->SetGameToEndThroughPin();
    UiPlayer::RunFrames();
    EXPECT_EQ(told, "won");
    const UIManager& screens = *UIManager::GetInstance();
    FightPause::Begin();
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(*screens._pnlGamePause, "buttonQuit");
    UiPlayer::RunSeconds(0.3f);
    const PanelPopupYesNo& question = *PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    EXPECT_EQ(UiPlayer::TextOf(question, "labelInfo"), Texts::Get("k_POP_QUIT_GAME_INFO_DECIDED"));
    UiPlayer::Click(question, "objButtonNegative");
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    EXPECT_EQ(told, "won");
    EXPECT_TRUE(GameManager::m_instance->m_episodeNode->HasWonFight);
}

TEST_F(PlayersMatch, HasBegunThoughThePlayerLeavesItAtTheBell)
{
    StartGame();
    std::string told;
    const Connection hears[] = {
        LevelManager::OnFightStart.Connect([&] { told += "begun, "; }),
        LevelManager::OnMatchEnded.Connect([&](double, bool hasWon) { told += hasWon ? "won" : "lost"; })};
    MatchChoice().Begin();
    ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::FIGHT; }, 60.0f));
    FightPause::Begin();
    UiPlayer::RunSeconds(0.3f);
    ASSERT_EQ(told, "") << "the opponent still waits";
    UiPlayer::Click(*UIManager::GetInstance()->_pnlGamePause, "buttonQuit");
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "objButtonNegative");
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    EXPECT_EQ(told, "begun, lost");
}

TEST_F(PlayersMatch, WaitsForAPlayerWhoLeftTheGameWhileItLoaded)
{
    StartGame();
    MatchChoice().Begin();
    Loop::SetPaused(true);
    ASSERT_TRUE(RunUntil([] { return LevelManager::_instance && LevelManager::_instance->m_fightStarted; }, 60.0f));
    UiPlayer::RunSeconds(0.5f);
    Loop::SetPaused(false);
    EXPECT_TRUE(KRN::isPaused());
    EXPECT_EQ(UIManager::GetStateGame(), State::PAUSE);
}

TEST_F(PlayersMatch, WaitsWhileAnotherWindowHasTheFocus)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    Loop::SetFocus(false);
    UiPlayer::RunSeconds(0.5f);
    Loop::SetFocus(true);
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(KRN::isPaused()) << "until the player goes on";
    EXPECT_EQ(UIManager::GetStateGame(), State::PAUSE);
}

TEST_F(PlayersMatch, KeepsThePauseMenuWhereALinkedFightsEventBeginsOrEndsInThatMoment)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    const auto follow = [](bool isPaused, const RunningQuickTimeEvent& event) {
        FightPause::Apply(isPaused);
        QuickTimeEvents::_running = event;
        LocalMpLockstepQte::UpdateScreens();
        return UIManager::GetStateGame();
    };
    const RunningQuickTimeEvent bar{.type = QuickTimeEvents::EventType::DAMAGE_BAR, .sinceFrame = 100};
    EXPECT_EQ(follow(true, bar), State::PAUSE);
    EXPECT_EQ(follow(false, bar), State::EVENT);
    EXPECT_EQ(follow(true, {}), State::PAUSE);
    EXPECT_EQ(follow(false, {}), State::FIGHT);
}

TEST_F(PlayersMatch, HasAPauseWhoseDialogsCloseWithEscapeAfterATipWasRead)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    FightPause::Begin();
    UiPlayer::RunSeconds(0.3f);
    const PanelBase& pause = *UIManager::GetInstance()->_pnlGamePause;
    PanelTooltip::AttemptShowTooltip(UiPlayer::Find(pause, "buttonQuit"), "Leads home", {});
    UiPlayer::RunSeconds(0.3f);
    PanelTooltip::AttemptHideTooltip();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_FALSE(PanelTooltip::IsActive()) << "it should go though the fight stands still";
    UiPlayer::Click(pause, "buttonQuit");
    UiPlayer::RunSeconds(0.3f);
    ASSERT_TRUE(PopupManager::GetInstance()->GetPopupActive());
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.3f);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive());
}

TEST_F(PlayersMatch, LiesBehindNoDialogOnceThePauseIsOver)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    FightPause::Begin();
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(*UIManager::GetInstance()->_pnlGamePause, "buttonQuit");
    UiPlayer::RunSeconds(0.3f);
    const SceneObject& close = UiPlayer::Find(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "buttonClose");
    const Connection presses = close.Get<Button>()->clicked.Connect([] {
        FightPause::Apply(false);
        Popups::Open<PanelPopupOk>("More", "about it", false);
    });
    UiPlayer::Click(close);
    UiPlayer::RunSeconds(0.3f);
    EXPECT_EQ(UIManager::GetStateGame(), State::FIGHT);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive());
}

TEST_F(PlayersMatch, LiesBehindNoWaitingScreenOfTheMenu)
{
    StartGame();
    // the screen is created when it is first used
    UIManager::GetInstance()->UseMenuScreen("PanelMenuMultiplayer", [](PanelBase&) {});
    ASSERT_TRUE(PanelConnecting::IsNeeded());
    const PanelConnecting::Waiting asks("for something that only the menu needs");
    MatchChoice().Begin();
    ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::FIGHT; }, 60.0f));
    EXPECT_FALSE(PanelConnecting::IsNeeded());
}

TEST_F(PlayersMatch, IsTurnedByDevelopersWhileItRests)
{
    StartGame();
    OwnedTeamManagers& managers = PlayerData::Current().m_ownedTeamManagers;
    ASSERT_TRUE(managers.AddedTeamMangersToOwnedList(eTeamManagerName::Duchess, 1));
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    Keyboard& keyboard = Input::Add<Keyboard>();
    keyboard.Press(Key::F3);
    UiPlayer::RunSeconds(0.2f);
    auto* panel = Scenes::FindComponent<PanelGamePause>();
    ASSERT_TRUE(panel);
    EXPECT_TRUE(KRN::isPaused());
    panel->gridDials->Object().GetAllInChildren<Slider>().at(2)->SetValue(0.25f);
    EXPECT_NEAR(Witness::Health(2), 0.25f, 0.01f);
    const auto stepper = [&] { return UiPlayer::TextOf(*panel->gridSteppers, "value"); };
    EXPECT_EQ(stepper(), "CHARGE_SUCCESS");
    UiPlayer::Click(*panel->gridSteppers, "buttonPlus");
    EXPECT_EQ(stepper(), "BLOCK_SUCCESS");
    UiPlayer::Picture("dials");
    UiPlayer::Click(*panel, "buttonSkip");
    ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::RESULTS; }, 30.0f));
    EXPECT_EQ(match.winner, KRN::GetPlayer1());
    Input::RemoveAll();
}

TEST_F(PlayersMatch, SeesTheTeamsManagerHelp)
{
    StartGame();
    OwnedTeamManagers& managers = PlayerData::Current().m_ownedTeamManagers;
    ASSERT_TRUE(managers.AddedTeamMangersToOwnedList(eTeamManagerName::Duchess, 1));
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    HealthManager& health = *KRN::p1ControlsScript->m_healthManager;
    health.m_CurrentHealth = health.m_FullHealth / 2.0f;
    auto& manager = *Scenes::FindComponent<PanelGameManagerObject>();
    const auto& tips = *Scenes::FindComponent<FightTips>();
    EXPECT_EQ(tips.Shown(), FightTips::Tip::Manager);
    UiPlayer::Click(*manager.button);
    manager.AddPoints(PanelGameManagerObject::full - 1);
    UiPlayer::Click(*manager.button);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_NEAR(Witness::Health(1), 0.5f, 0.01f) << "the manager can't help the player before the meter is full";
    manager.AddPoints(5);
    UiPlayer::RunSeconds(4.5f);
    EXPECT_EQ(tips.Shown(), FightTips::Tip::CallManager);
    UiPlayer::Picture("manager");
    UiPlayer::Click(*manager.button);
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("manager-helps");
    UiPlayer::RunSeconds(0.9f);
    EXPECT_GT(Witness::Health(1), 0.5f);
    const float before = manager.progressFill->FillAmount();
    KRN::p1ControlsScript->TriggerAbilities(eAbilityTriggerType::REVERSE_SUCCESS);
    const int points =
        ManagerInFight()->m_PowerStatsActionList[static_cast<size_t>(ePowerStatsAction::REVERSE_SUCCESS)];
    EXPECT_FLOAT_EQ(manager.progressFill->FillAmount() - before, static_cast<float>(points) / 100.0f)
        << "as “What to do” says";
    EXPECT_FALSE(manager.IsReady());
}

/// Both teams fight and change partners at random. The match must end with a pin, or when the time is over.
TEST_F(PlayersMatch, OfTeamsComesToItsEnd)
{
    StartGame();
    Witness match;
    QuestMatch::Begin(SquadOf({"Titan", "Juniper", "Oak"}), SquadOf({"Comet", "Granite", "Baker"}));
    const TagManager& teams = TagManager::Current();
    int changes[2]{}, inRing[2]{};
    auto hasEnded = [&, frame = 0]() mutable {
        if (match.starts > 0 && ++frame % 20 == 0) {
            constexpr int calm = 600; // frames between two calls for a partner
            if (frame % calm == 0)
                Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(PanelGameInput::Wish::Tag),
                                frame / calm % 3);
            else
                Decisions::AddPress(1, KRN::p1ControlsScript->normalizedDistance > 0.2f ? eButton::DASH_FORWARD
                                                                                        : eButton::TAP);
        }
        for (int side : {0, 1})
            if (const Ptr<TagTeam>& team = side ? teams.m_opponentTagTeam : teams.m_playerTagTeam)
                if (std::exchange(inRing[side], team->m_currentPlayerIndex) != team->m_currentPlayerIndex)
                    ++changes[side];
        return UIManager::GetStateGame() == State::RESULTS;
    };
    ASSERT_TRUE(RunUntil(hasEnded, 300.0f));
    EXPECT_EQ(match.ends, 1);
    std::printf("changes of the player's team: %d, of its opponents: %d\n", changes[0], changes[1]);
}

TEST_F(PlayersMatch, TellsAfterADefeatWhatWouldHaveHelped)
{
    StartGame();
    for (const auto& [seconds, text] : {std::pair(0, "k_RESULT_DEFEAT_TIME"), {60, "k_RESULT_DEFEAT_CLOCK"}}) {
        Witness match;
        ASSERT_TRUE(BeginOneOnOne(match));
        TindraRandomAI::Of(2)->DisableAIDecisions(true);
        GameManager::CurrentFight()->m_matchTime = seconds;
        KRN::GetControlsScript(seconds == 0 ? 1 : 2)->m_healthManager->m_CurrentHealth /= 2.0f;
        KRN::SetTimer(0.5f);
        ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::RESULTS; }, 60.0f));
        EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<ResultsScreen>(), "labelDefeat"), Texts::Get(text));
        UiPlayer::RunSeconds(3.0f);
        Press("buttonMenu");
        ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    }
}

TEST_F(PlayersMatch, CountsNoTimeDownOverSomebodyWhoIsOut)
{
    StartGame();
    Witness match;
    ASSERT_TRUE(BeginOneOnOne(match));
    const PanelGamePlayer& hud = *Scenes::FindComponent<PanelGamePlayer>();
    bool wasShown = false;
    const auto isPinned = [&] {
        KRN::SetTimer(9.0f);
        KRN::p1ControlsScript->m_healthManager->m_CurrentHealth = 1.0f;
        wasShown |= hud.objTimer->IsActive();
        const Ptr<MoveInfo> move = KRN::p2ControlsScript->currentMove;
        return move && move->IsWonPin();
    };
    ASSERT_TRUE(RunUntil(isPinned, 90.0f));
    EXPECT_TRUE(wasShown);
    int frames = 0;
    ASSERT_TRUE(RunUntil(
        [&] {
            if (match.ends == 0 && hud.objTimer->IsActive()) ++frames;
            return match.ends > 0;
        },
        30.0f));
    EXPECT_LE(frames, 1);
}

/// A player who has never won meets an opponent as weak as in the lessons. After a defeat, this opponent comes again, a
/// little weaker.
TEST_F(PlayersMatch, IsEasyUntilTheFirstWin)
{
    StartGame();
    Witness match;
    MatchChoice().Begin();
    ASSERT_TRUE(RunUntil([&] { return match.starts == 1; }, 30.0f));
    const auto fight = [] { return GameManager::m_instance->m_episodeNode->m_nodeFightList.front(); };
    const auto opponent = [&] { return fight().m_opponentList.front(); };
    const float skill = fight().m_aiDiffPercentageMin;
    const eCharacterNames name = opponent().m_eName;
    EXPECT_EQ(opponent().m_aiBehaviour, eAiBalanceInfo::B6_FTUE_1);
    HealthManager& health = *KRN::GetControlsScript(2)->m_healthManager;
    health.m_CurrentHealth = health.m_FullHealth * 0.3f;
    KRN::GetControlsScript(2)->EndFightWithVictory(false);
    ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == State::RESULTS; }, 60.0f));
    UiPlayer::RunSeconds(3.0f);
    UiPlayer::Picture("defeat");
    EXPECT_NEAR(Scenes::FindComponent<WinnerBar>()->barHealth->Value(), 0.3f, 0.05f);
    Press("buttonNext");
    ASSERT_TRUE(RunUntil([&] { return match.starts == 2; }, 30.0f));
    EXPECT_EQ(opponent().m_eName, name);
    EXPECT_LT(fight().m_aiDiffPercentageMin, skill);
}

/// Opponents must be fair whichever side has the better class: it adds 10 % to a fighter's rating, and the other one
/// loses 5 %.
TEST_F(PlayersMatch, IsFairWhicheverClassIsBetter)
{
    StartGame();
    using enum eCharacterNames;
    PlayerData::Current().AddedCharactersToOwnedList(Titan, eRarity::STAR_5, 1, "");
    PlayerData::Current().GetOwnedCharacterDetails(Titan, eRarity::STAR_5)->InitCharacterDetailsForRankAndLevel(2, 4);
    MatchChoice choice;
    choice.SetDifficulty(eDifficulty::MEDIUM);
    for (const auto& [opponent, own, other] : {std::tuple(Oak, 0.95f, 1.1f), {Comet, 1.1f, 0.95f}, {Ray, 1.0f, 1.0f}}) {
        choice.SetRivals(Titan, opponent);
        const QuestMatch::Squad players = choice.Players();
        const float rating = own * players.front()->m_CharRating;
        EXPECT_NEAR(other * choice.Opponents(players).front()->m_CharRating, rating, 0.03f * rating)
            << EnumText(opponent);
    }
}

TEST_F(PlayersMatch, IsWhatThePlayerChooses)
{
    StartGame();
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuHome>(), "buttonFight");
    UiPlayer::RunSeconds(0.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupMatch>();
    ASSERT_TRUE(popup);
    UiPlayer::Click(UiPlayer::Find(*popup, "toggleSize").Child(2));
    UiPlayer::Click(UiPlayer::Find(*popup, "toggleDifficulty").Child(0));
    UiPlayer::Click(UiPlayer::Find(*popup, "toggleRules").Child(1));
    const auto names = [](Grid& grid) {
        std::vector<std::string> found;
        for (int seat = 0; seat < grid.Object().ChildCount(); ++seat)
            found.push_back(UiPlayer::TextOf(*grid.Object().Child(seat).Get<PanelMenuSquadObject>(), "labelName"));
        return found;
    };
    const std::vector<std::string> players = names(*popup->gridPlayers), opponents = names(*popup->gridOpponents);
    UiPlayer::Picture("choice-of-three");
    UiPlayer::Click(popup->gridPlayers->Object().Child(2));
    UiPlayer::Click(popup->gridOpponents->Object().Child(1));
    const std::vector<std::string> others = names(*popup->gridPlayers);
    EXPECT_EQ(others[0], players[0]);
    EXPECT_NE(others[2], players[2]);
    EXPECT_NE(names(*popup->gridOpponents)[1], opponents[1]);
    const std::vector<std::string> rivals = names(*popup->gridOpponents);
    std::set<std::string> everybody(others.begin(), others.end());
    everybody.insert(rivals.begin(), rivals.end());
    EXPECT_EQ(everybody.size(), 6u) << "a wrestler fights on both sides";

    UiPlayer::Click(*popup, "buttonCenter");
    EXPECT_EQ(GameManager::m_instance->m_currentFight->m_fightType, eFightType::FIGHT_3v3_TAG);
    EXPECT_LT(GameManager::m_instance->m_currentFight->m_oppList.front().m_aiDifficulty, 20);
    EXPECT_EQ(GameManager::m_instance->m_currentFight->m_matchType, eMatchType::NoDQ);
    EXPECT_EQ(MatchChoice().Size(), 3) << "the game should keep the player's choice for the next match";
}
