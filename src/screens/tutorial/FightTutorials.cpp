// The lessons in the first three fights: strikes, blocks and the first special; the pin; and how to reverse a special.
#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/UiRoot.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/hud/quicktime/PanelGameQTESwing.h"
#include "fight/input/PanelGameInput.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "screens/tutorial/Lesson.h"
#include "screens/tutorial/PanelTutorial.h"
#include "screens/tutorial/PanelTutorialProgress.h"
#include "screens/tutorial/TutorialChain.h"
#include "services/analytics/Reports.h"
#include "ui/framework/UIManager.h"

namespace {

using Deed = TaughtFight::Deed;

constexpr int COUNT_ATTACK_TAP = 3, COUNT_ATTACK_SWIPE = 3, COUNT_ATTACK_CHARGE = 1;
constexpr float SPECIAL_ENERGY = 8.0f; // the energy that the player needs for the first special
// distance at which fighters can hit each other, in percent of the longest distance
constexpr int DISTANCE_TUTORIAL_GRAB = 23;

const ControlsScript& Player() { return *KRN::GetLocalFighter(); }
const ControlsScript& Opponent() { return *Player().opControlsScript; }

bool HasBegun() { return LevelManager::_instance && LevelManager::_instance->m_fightStarted; }

void Ask(const char* text, int max, std::optional<FightDeed> deed)
{
    PanelTutorialProgress::OnProgressInitEvent(text, max, deed);
    PanelTutorialProgress::OnProgressEnableEvent(true, false);
}
void StopAsking() { PanelTutorialProgress::OnProgressEnableEvent(false, false); }

/// An action that the player practises in the first lesson. If the player uses the touch screen, a hand shows how and
/// where.
struct Exercise
{
    const char* text;
    FightDeed key;
    Deed deed;
    int count;
    const char* hand;
    float side; // how far the hand is from the middle of the screen, as a part of the screen's width
    // name of the report that is sent each time the action succeeds; if it is practised several times, a number follows
    const char* report;
};
std::vector<Exercise> Exercises()
{
    return {{"k_TUT_GAMEPLAY_1_3_2", FightDeed::Tap, Deed::Tap, COUNT_ATTACK_TAP, "Tap", 0.25f, "Tap_Right"},
            {"k_TUT_GAMEPLAY_1_4_2", FightDeed::Swipe, Deed::Swipe, COUNT_ATTACK_SWIPE, "Drag", 0.0f, "Swipe_Right"},
            {"k_TUT_GAMEPLAY_1_5_2", FightDeed::Block, Deed::Block,
             GameVariables::Instance().TutorialData.Tutorial_BlockCount, "TapHold", -0.42f, "Tap_Hold_Left"},
            {"k_TUT_GAMEPLAY_1_7_2", FightDeed::Charge, Deed::Charge, COUNT_ATTACK_CHARGE, "TapHold", 0.25f,
             "Tap_Hold_Release_Right"}};
}

void TellOf(const std::string& step) { Reports::Record("OnFTUE_Exercise", {{"step", step}}); }

void Show(const Exercise& exercise)
{
    PanelTutorial::OnTutorialInputEvent(exercise.hand, {exercise.side * UIManager::GetRelativeSize().x, 0.0f, 0.0f},
                                        true);
}

/// Moves the player's fighter closer, so that the fighters can hit each other. False if they can already.
bool StepIn()
{
    const bool isFar = Player().DistancePercent() > DISTANCE_TUTORIAL_GRAB;
    if (isFar && !Opponent().currentMove && !Player().currentMove)
        TaughtFight::PressForOpponent(eButton::DASH_FORWARD_FAR);
    return isFar;
}

/// Returns the button of the player's strongest special, or null.
const PanelGameSpecialObject* Super()
{
    const auto* panel = UiRoot::Get().Object().GetInChildren<PanelGameSpecial>();
    return panel ? panel->GetSpecialObject(0) : nullptr;
}

/// Counts how often the player has done what the lesson asks for.
struct Deeds
{
    int count = 0;
    void CountDeed()
    {
        PanelTutorial::OnTutorialInputEvent("", {}, true); // hides the hand, since the player knows the action now
        PanelTutorialProgress::OnProgressUpdateEvent(++count);
    }
};

}

bool TutorialChain::IsFightOver() { return !LevelManager::_instance || LevelManager::_instance->m_fightEnded; }

/// Waits until the player has done everything, or the fight is over. Keeps both fighters within reach, and makes the
/// opponent strike if `strikes` is set.
Routine TutorialChain::WaitForDeeds(const int* count, int wanted, bool strikes)
{
    constexpr float pause = 1.0f;
    for (float seconds = 0.0f; *count < wanted && !IsFightOver(); seconds -= Time::Delta()) {
        const bool isFar = StepIn();
        if (seconds <= 0.0f) {
            seconds = pause;
            if (!isFar && strikes && Player().isBlocking) TaughtFight::PressForOpponent(eButton::RIGHT_SWIPE);
        }
        co_await NextFrame();
    }
    StopAsking();
    co_await Seconds(pause);
}

/// Teaches the first special: the player fills the energy, can't spend it before being told, and then uses the special,
/// which wins the fight.
Routine TutorialChain::TeachFirstSpecial(TaughtFight* fight)
{
    const EnergySystem& energy = *Player().MyEnergySystem();
    using enum Deed;
    fight->Allow({Tap, Swipe, Charge, Block, Forward, Back, Taunt});
    fight->HoldOpponent(false);
    fight->SetEnergyGain(KRN::localPlayer, 1.0f); // as in any other fight; until now, the lesson has given no energy
    fight->HideSpecials({Opponent().playerNum});
    if (energy.m_energy < SPECIAL_ENERGY) Ask("k_TUT_GAMEPLAY_1_9_2", 0, {});
    co_await Until([&energy] { return energy.m_energy >= SPECIAL_ENERGY || IsFightOver(); });
    StopAsking();
    fight->HoldOpponent(true);
    fight->Allow({});
    // waits until the fighters are close enough, since the special could miss otherwise
    co_await Until([] { return IsFightOver() || !StepIn(); });
    TellOf("Enables_SP_Attack");
    Deeds specials;
    const Connection begun = Player().m_callBackMgr->Del_OnSetMove.Connect([&specials](const Ptr<MoveInfo>& move) {
        if (!move || move->m_reversalType != eReversalResult::INIT_1) return;
        specials.CountDeed();
        TellOf("Use_SP");
    });
    fight->Allow({Special});
    co_await Seconds(0.5f);
    const PanelGameSpecialObject* super = Super();
    // if the player has used the special in the meantime, it needs no explanation
    if (super && specials.count == 0 && !IsFightOver()) {
        Ask("k_TUT_GAMEPLAY_1_10_2", 0, FightDeed::Super);
        const Vec3 aboveKey(0.0f, 30.0f, 0.0f); // above the name of the key, so that the hand doesn't cover it
        if (DeviceInUse::HasButtons())
            PanelTutorial::OnTutorialInputEvent("Default", super->hint->Object().ToWorld(aboveKey), false);
        else
            PanelTutorial::OnTutorialInputEvent("Tap", super->Object().Position(), false);
    }
    co_await WaitForDeeds(&specials.count, 1, false);
    TutorialManager::TutorialEnd = true;
}

Routine TutorialChain::GaspOfCrowd()
{
    co_await Seconds(0.5f);
    AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "Ooh");
}

Routine TutorialChain::DelayedGameplayTutorial_1()
{
    Lesson lesson(eTutorial::GAMEPLAY_1);
    TaughtFight& fight = lesson.fight;
    for (const int player : {1, 2}) fight.SetEnergyGain(player, 0.0f);
    fight.HideSpecials({1, 2});
    co_await Until(HasBegun);
    Reports::Record("OnFTUE_Intro_Fight1");
    fight.HoldOpponent(true);
    fight.StopClock();
    // forbids the weaker specials, since the player learns the strongest one
    fight.ForbidSpecials({eButton::MOVE_2, eButton::MOVE_3});
    fight.Allow({});
    constexpr float callSeconds = 1.0f; // until "Fight!" has left the place where the trainer's words appear
    co_await Seconds(callSeconds);
    co_await lesson.Explain("k_TUT_GAMEPLAY_1_3");
    for (const Exercise& exercise : Exercises()) {
        const bool isBlock = exercise.deed == Deed::Block;
        CallBackManager &mine = *Player().m_callBackMgr, &theirs = *Opponent().m_callBackMgr;
        Deeds done;
        const auto note = [this, &done, isBlock, &exercise] {
            done.CountDeed();
            TellOf(exercise.report + (exercise.count > 1 ? std::to_string(done.count) : ""));
            if (isBlock && done.count == 1) StartRoutine(GaspOfCrowd());
        };
        // Strikes count even if they miss, since the strike before may have driven the opponent out of reach.
        const bool isStrike = exercise.deed == Deed::Tap || exercise.deed == Deed::Swipe;
        const Connection strikes = mine.Del_OnSetMove.Connect([&](const Ptr<MoveInfo>& move) {
            if (isStrike && move && IsStrike(move->m_basicType)) note();
        });
        const Connection hits = (isBlock ? mine.Del_OnBlockHit : theirs.Del_OnHit).Connect([&](const Ptr<Hit>&) {
            if (!isStrike) note();
        });
        if (exercise.deed == Deed::Charge) TellOf("Charge_Attack");
        fight.Allow({exercise.deed});
        Ask(exercise.text, exercise.count, exercise.key);
        Show(exercise);
        co_await WaitForDeeds(&done.count, exercise.count, isBlock);
    }
    // if the player has set off a special during an exercise, explains it and waits for its end
    if (KRN::IsInSpecial()) Ask("k_TUT_GAMEPLAY_1_7_3", 0, {});
    co_await Until([] { return IsFightOver() || !KRN::IsInSpecial(); });
    StopAsking();
    co_await TeachFirstSpecial(&fight);
    co_await Until([] { return IsFightOver() || !KRN::IsInSpecial(); });
    fight.AllowAll(); // if the special wasn't enough to win, the fight goes on without restrictions
    fight.ForbidSpecials({});
    fight.HoldOpponent(false);
    co_await Until(IsFightOver);
}

/// Teaches the pin. The bar stops in the coloured zone, so the player only has to press. If the player presses too
/// early, this is explained, and they try again.
Routine TutorialChain::DelayedGameplayTutorial_2()
{
    Lesson lesson(eTutorial::GAMEPLAY_2);
    const auto meter = [] { return UiRoot::Get().Object().GetInChildren<PanelGameQTESwing>(); };
    bool isAsking = false, wasTooEarly = false, isTold = false;
    while (!IsFightOver()) {
        const PanelGameQTESwing* shown = meter();
        const bool isWaiting = shown && shown->GetMeterMiddle();
        if (isWaiting != std::exchange(isAsking, isWaiting))
            isWaiting ? Ask("k_TUT_GAMEPLAY_2_3", 0, FightDeed::Pin) : StopAsking();
        if (shown && !std::exchange(isTold, true))
            Reports::Record("On_FTUE_PIN", {{"step", "Pin_Meter"}, {"what", "Pin_Meter"}});
        const bool isTooEarly = shown && shown->GetTutorialFail();
        if (isTooEarly && !wasTooEarly)
            Reports::Record("On_FTUE_PIN", {{"step", "Pin_Meter_Miss"}, {"what", "Opponent_Breakout"}});
        if (isTooEarly && !std::exchange(wasTooEarly, isTooEarly))
            // the text doesn't cover the second argument, which is the bar's mark
            co_await lesson.Explain("k_TUT_GAMEPLAY_2_4", shown->objIndicator.Get());
        wasTooEarly = isTooEarly;
        co_await NextFrame();
    }
}

/// Whether both fighters have enough energy: the opponent for a special, the player to reverse it.
static bool CanReverse()
{
    const auto hasEnergy = [](const ControlsScript& fighter) {
        const Ptr<Card> card = fighter.GetMyMoveMap()->GetCard(eButton::MOVE_3);
        return card && fighter.MyEnergySystem()->m_energy >= card->m_cost;
    };
    return hasEnergy(Player()) && hasEnergy(Opponent()) && !KRN::IsInSpecial() && !KRN::IsInCinematicMode();
}

/// Whether the player can reverse the opponent's special now. Never while the computer plays for the player.
static bool IsReversalOffered() { return !KRN::GetCPU(KRN::localPlayer) && !Reversals::Offered(Player()).empty(); }

/// Asks the player to reverse the special. The fight slows down, then stands still until the player presses.
Routine TutorialChain::WaitForReversal(TaughtFight* fight)
{
    constexpr float slow = 0.25f;
    constexpr double slowSeconds = 1.0;
    bool isPressed = false;
    const Connection hears =
        PanelGameInput::OnAttemptReversalEvent.Connect([&isPressed](eButton) { isPressed = true; });
    const auto isDone = [&isPressed] { return isPressed || IsFightOver() || !IsReversalOffered(); };
    Ask("k_TIP_Reverse", 0, FightDeed::Special);
    fight->SetPace(slow);
    co_await Within(slowSeconds, isDone);
    if (!isDone()) fight->SetPace(0.0f);
    co_await Until(isDone);
    fight->SetPace(1.0f);
    StopAsking();
}

/// Teaches how to reverse a special. The opponent uses specials until the player has reversed one; buttons that the
/// player pressed too early don't spoil the attempt.
Routine TutorialChain::DelayedGameplayTutorial_3()
{
    constexpr float breath = 4.0f;
    Lesson lesson(eTutorial::GAMEPLAY_3);
    TaughtFight& fight = lesson.fight;
    co_await Until(HasBegun);
    fight.KeepReversalsCheap();
    bool isWarned = false;
    Deeds reversals;
    const Connection hears = Opponent().m_callBackMgr->Del_OnReverse.Connect([&reversals] {
        if (++reversals.count == 1) Reports::Record("On_FTUE_Reversal", {{"what", "Reverse_Signature"}});
    });
    while (!IsFightOver() && reversals.count == 0) {
        co_await Until([] { return IsFightOver() || CanReverse(); });
        fight.HoldOpponent(true);
        fight.Allow({Deed::Special});
        fight.ForbidSpecials({std::begin(specialButtons), std::end(specialButtons)});
        StepIn();
        co_await Seconds(0.5f);
        if (!IsFightOver() && !std::exchange(isWarned, true)) {
            co_await lesson.Explain("k_TUT_GAMEPLAY_3_1", Super() ? &Super()->hint->Object() : nullptr);
            Reports::Record("On_FTUE_Reversal", {{"what", "Signature_Move"}});
        }
        co_await Within(3.0, [] {
            if (!Opponent().currentMove && !StepIn()) TaughtFight::PressForOpponent(eButton::MOVE_3);
            return IsFightOver() || IsReversalOffered();
        });
        fight.ForbidSpecials({});
        if (IsReversalOffered()) co_await WaitForReversal(&fight);
        co_await Until([] { return IsFightOver() || !KRN::IsInSpecial(); });
        fight.AllowAll();
        fight.HoldOpponent(false);
        co_await Seconds(breath);
    }
    co_await Until(IsFightOver);
}
