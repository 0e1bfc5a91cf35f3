/*
 * Shows rows of arrows and turns swipes into time for a hold, or into won and lost turns on a
 * ladder. InitQTE must make the arrows before EnableQTE loads the first row, starts Hold or Defend
 * and connects the gestures. A swipe passes through OnMatchSwipe and OnControllerSwipe to
 * ApplySwipe, which moves matchIndex on. A finished row starts CompleteSet in a hold, but only
 * sets m_turn on a ladder, where Defend looks at it frame by frame. The routines share matchTimer,
 * and swipes count only while it is above zero.
 */
#include "fight/hud/quicktime/PanelGameQTEMatch.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "engine/input/Gestures.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/TrainingFightSetup.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/hud/notices/FightTips.h"
#include "fight/hud/notices/PanelGameNotification.h"
#include "fight/hud/quicktime/PanelGameQTEMatchObject.h"
#include "game/GameManager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float targetWidth = 320.0f; // units from one arrow to the next
// width of the longest row in units; if it has many arrows, they are closer together
constexpr float rowWidth = 1280.0f;
constexpr float currentScale = 1.5f;
constexpr float leastSeconds = 0.5f;
constexpr float intoHoldSeconds = 2.6f; // seconds of the hold before a fighter can give up

const GAMEPLAY_VARIABLES& MatchValues() { return GameVariables::Instance().GameplayVariables; }
float FullTime(bool isHeld) { return isHeld ? MatchValues().MATCH_TIME_INIT_PP : MatchValues().MATCH_TIME_INIT; }

SwipeDirection DrawDirection()
{
    constexpr SwipeDirection directions[] = {SwipeDirection::Left, SwipeDirection::Up, SwipeDirection::Down,
                                             SwipeDirection::Right};
    // Needs the integer Random::Range to leave out its upper end, since index 4 would lie past the
    // array.
    return directions[static_cast<size_t>(Random::Range(0, static_cast<int>(std::size(directions))))];
}

FightDeed DeedFor(SwipeDirection direction)
{
    switch (direction) {
    case SwipeDirection::Left:
        return FightDeed::ArrowLeft;
    case SwipeDirection::Up:
        return FightDeed::ArrowUp;
    case SwipeDirection::Down:
        return FightDeed::ArrowDown;
    default:
        return FightDeed::ArrowRight;
    }
}

/// The fighter who is in the other one's submission hold; null if there is none.
const ControlsScript* Held()
{
    const ControlsScript* attacker = QuickTimeEvents::_info.ControlScript.Get();
    return attacker ? attacker->opControlsScript.Get() : nullptr;
}

// Without a held fighter the answer is true, so that Hold and Defend end instead of going on with
// nobody.
bool IsHeldBeaten() { return !Held() || Held()->m_healthManager->IsBeaten(); }

/// Seconds that the hold lasts. If the held fighter has an ability that shortens it, only that one counts; otherwise an
/// ability of the attacker may lengthen it.
float HoldTime(bool isPlayer)
{
    const auto part = [](const ControlsScript& fighter, eAbilityCategoryType category) {
        const AbilityBase* ability = FindRunning(*fighter.m_CharacterDetailsRef, category);
        return ability ? std::clamp(ability->Param1(), 0.0f, 1.0f) : 0.0f;
    };
    const float usual = FullTime(isPlayer);
    if (!Held()) return usual;
    // A usual time of 10 seconds becomes 7 with a value of 0.3. With 1.0 it would be 0, so
    // `leastSeconds` applies. A value of 0 counts like no ability and leads on to the attacker's
    // below.
    if (const float less = part(*Held(), eAbilityCategoryType::DECREASE_SUBMISSION_DURATION); less > 0.0f)
        return std::max(usual * (1.0f - less), leastSeconds);
    return usual * (1.0f + part(*Held()->opControlsScript, eAbilityCategoryType::INCREASE_SUBMISSION_DURATION));
}

/// Returns the direction of a swipe by its angle. The ranges for left and right are wide, those for up and down
/// narrower; swipes between them don't count.
SwipeDirection DirectionOf(float angle)
{
    const auto isWithin = [&](float from, float to) { return angle >= from && angle <= to; };
    // Left lies on both sides of the jump from 180 to -180 degrees, so it needs two ranges. An
    // angle of 130 falls between left and up and gives None.
    if (isWithin(135.0f, 180.9f) || isWithin(-180.0f, -135.0f)) return SwipeDirection::Left;
    if (isWithin(-45.9f, 45.9f)) return SwipeDirection::Right;
    if (isWithin(65.0f, 125.0f)) return SwipeDirection::Up;
    return isWithin(-125.0f, -65.0f) ? SwipeDirection::Down : SwipeDirection::None;
}

}

void PanelGameQTEMatch::Describe(Fields& f)
{
    PanelGameQTEObject::Describe(f);
    MEMBERS(f, barTimer, spriteTimerFill, objMatchTargets, labelTask, labelTime, hint, colorDefault, colorSuccess,
            colorFailure);
    SKIPPED(f, matchObjects, matchIndex, matchCount, m_distance, m_turn, matchTimer, matchTimerMax, playerPin,
            m_swiping, matchReset, matchError);
}

void PanelGameQTEMatch::InitQTE()
{
    // LoadTargets takes arrows from matchObjects by index without a check, so there must be enough
    // for the longest row of a hold or a ladder.
    const int most = std::max(
        {MatchValues().MATCH_COUNT, MatchValues().MATCH_COUNT_LADDER_MIN, MatchValues().MATCH_COUNT_LADDER_MAX});
    matchObjects = Templates::MakeMany<PanelGameQTEMatchObject>(
        "03_UI_Assets/Prefabs/Game/PanelGameQTEMatchObject", *objMatchTargets, static_cast<size_t>(most), "Target_{0}");
    for (const auto& target : matchObjects) target->DisableMatch();
}

void PanelGameQTEMatch::EnableQTE(EventType type, float health, const QTEInfo& info)
{
    PanelGameQTEObject::EnableQTE(type, health, info);
    playerPin = info.IsPlayerPin;
    // StopAllRoutines may end MissTarget or CompleteSet before they clear their flags, and a flag
    // that stays set would block swipes in this event.
    matchReset = matchError = false;
    const bool isBeaten = HealthManager::IsBeaten(health);
    // HoldTime finds the fighters in QuickTimeEvents::_info, not in `info`, so that must be filled
    // before this call. On a ladder, Defend replaces both values at each turn.
    matchTimer = matchTimerMax = isBeaten ? intoHoldSeconds : HoldTime(playerPin);
    // A beaten fighter gives up at once, so the arrows aren't shown.
    TweenAlpha::Begin(Object(), 0.0f, isBeaten ? 0.0f : 1.0f);
    LoadTargets(MatchValues().MATCH_COUNT);
    const bool isHold = type != EventType::LADDER_DEFENSE;
    const std::string how = isBeaten ? "" : FightTips::Explain(!isHold ? "Ladder" : playerPin ? "Arrows" : "Grip");
    ShowText(*labelTask, isHold || !how.empty() ? how : "k_LADDER_PULL");
    StopAllRoutines();
    StartRoutine(isHold ? Hold() : Defend());
    if (isBeaten) return;
    if (!how.empty() && FightTips::MayWait()) StartRoutine(LetPlayerLook());
    // A finger that was already moving before this event doesn't count until it starts a new
    // swipe.
    m_swiping.clear();
    m_touches.Add(Gestures::On(GestureKind::SwipeStart), this,
                  [this](const Gesture& gesture) { m_swiping.push_back(gesture.finger); });
    m_touches.Add(Gestures::On(GestureKind::Swipe), this, &PanelGameQTEMatch::OnMatchSwipe);
    m_touches.Add(Gestures::On(GestureKind::SwipeEnd), this,
                  [this](const Gesture& gesture) { std::erase(m_swiping, gesture.finger); });
}

/// Gives new players time to look at the arrows (see WaitForPlayer), once these are in place and react to swipes. After
/// a mistake, they ignore swipes for a moment.
Routine PanelGameQTEMatch::LetPlayerLook()
{
    constexpr double longest = 10.0; // seconds that the game waits at most
    co_await Seconds(MatchValues().MATCH_TIME_ANIM);
    while (!AcceptsSwipes()) co_await NextFrame();
    co_await WaitForPlayer(longest);
}

Routine PanelGameQTEMatch::Hold()
{
    const float before = Held() ? Held()->m_healthManager->m_CurrentHealth : 0.0f;
    // Picked once at the start: a fighter who is beaten already stays in the hold for 2.6 seconds,
    // while one who is beaten later can end it after 0.5.
    const float least = IsHeldBeaten() ? intoHoldSeconds : leastSeconds;
    for (float passed = 0.0f; matchTimer > 0.0f; passed += Time::Delta()) {
        // During a change of rows CompleteSet moves matchTimer itself; counting here too would
        // take the time off twice.
        if (!matchReset) matchTimer -= Time::Delta();
        ShowTime();
        ShowLoss(before, true);
        if (passed >= least && IsHeldBeaten()) matchTimer = 0.0f;
        co_await NextFrame();
    }
    ShowLoss(before, false);
    m_touches.Clear();
    Report(EventResult::NULL_, 0, true);
}

/// Shows the lost health as one number above the held fighter, which grows until the hold is over.
void PanelGameQTEMatch::ShowLoss(float healthBefore, bool goesOn)
{
    const ControlsScript* held = Held();
    const float lost = held ? healthBefore - held->m_healthManager->m_CurrentHealth : 0.0f;
    // Without a held fighter the loss is 0, so `held` isn't null inside this condition. A loss of
    // 12.3 shows as -13.
    if (lost >= 1.0f)
        PanelGameNotification::OnUpdateDamageEvent(held->playerNum, -static_cast<int>(std::ceil(lost)),
                                                   PanelGameNotification::HitMark::None, goesOn);
}

void PanelGameQTEMatch::ShowTime()
{
    QuickTimeEvents::s_matchTimer = matchTimer;
    barTimer->SetValue(matchTimer / matchTimerMax);
    labelTime->SetEnabled(labelTask->Text().empty());
}

// --- Rows of arrows

void PanelGameQTEMatch::LoadTargets(int count)
{
    matchCount = static_cast<size_t>(count);
    // Five arrows are 320 units apart (1280 / 4), nine only 160. The lower limit of 1 avoids a
    // division by zero for a single arrow.
    m_distance = std::min(targetWidth, rowWidth / static_cast<float>(std::max(count - 1, 1)));
    const float width = m_distance * static_cast<float>(count - 1);
    objMatchTargets->SetLocalX(-0.5f * width * objMatchTargets->LocalScale().x); // so that the row is in the middle
    for (const auto& target : matchObjects) target->DisableMatch();
    for (size_t i = 0; i < matchCount; ++i) {
        const float x = static_cast<float>(i) * m_distance;
        matchObjects[i]->EnableMatch(DrawDirection(), x + m_distance);
        matchObjects[i]->MoveMatch(x, MatchValues().MATCH_TIME_ANIM);
    }
    matchIndex = 0;
    // Comes after EnableMatch, which sets the scale back to 1 and stops the arrow's routines,
    // including a hint.
    Emphasize(*matchObjects.front());
}

std::optional<int> PanelGameQTEMatch::CountForComputer() const
{
    return playerPin && matchTimer > 0.0f ? std::optional(0) : std::nullopt;
}

const PanelGameQTEMatchObject* PanelGameQTEMatch::Next() const
{
    // On a ladder matchReset stays false, so there the index tells that the row is finished.
    return matchReset || matchIndex >= matchCount ? nullptr : matchObjects[matchIndex].Get();
}

void PanelGameQTEMatch::Emphasize(PanelGameQTEMatchObject& target) const
{
    target.ScaleMatch(currentScale, MatchValues().MATCH_TIME_ANIM);
    hint->SetDeed(DeedFor(target.Direction()));
    HintAt(target);
}

void PanelGameQTEMatch::HintAt(PanelGameQTEMatchObject& target)
{
    if (GameManager::Mode() == eGameMode::TRAINING) target.StartHint(MatchValues().MATCH_TIME_ANIM);
}

void PanelGameQTEMatch::OnMatchSwipe(const Gesture& gesture)
{
    const SwipeDirection direction = DirectionOf(gesture.angle);
    // Returning before the erase keeps the finger in m_swiping, so a movement whose direction
    // isn't clear yet can still count later in the same swipe. Once it counts, the finger has no
    // effect until its next SwipeStart.
    if (matchError || matchReset || direction == SwipeDirection::None) return;
    if (std::erase(m_swiping, gesture.finger) > 0) OnControllerSwipe(direction);
}

void PanelGameQTEMatch::OnControllerSwipe(SwipeDirection direction)
{
    // Only the right direction ends the wait. It does so first, so that the same swipe gets past
    // the check for a pause below and also completes the arrow.
    if (IsWaiting() && Next() && Next()->Direction() == direction) EndPause();
    // With InputFrozen, swipes get through a pause, because ApplySwipe still has to announce the
    // right one.
    const bool isPaused = KRN::isPaused() && !TrainingFightSetup::InputFrozen;
    if (isPaused || !AcceptsSwipes()) return;
    if (direction != SwipeDirection::None && direction != SwipeDirection::Other) ApplySwipe(direction);
}

void PanelGameQTEMatch::ApplySwipe(SwipeDirection direction)
{
    PanelGameQTEMatchObject& target = *matchObjects[matchIndex];
    const bool isRight = target.Direction() == direction;
    if (isRight) QuickTimeEvents::OnQTEValidInputEvent(_type);
    if (TrainingFightSetup::InputFrozen) return;
    if (!isRight && _type == EventType::LADDER_DEFENSE) {
        m_turn = Turn::Lost;
    } else if (!isRight) {
        target.ErrorMatch(MatchValues().MATCH_TIME_ERROR, colorFailure);
        StartRoutine(MissTarget());
    } else {
        target.CompleteMatch(-targetWidth, MatchValues().MATCH_TIME_ANIM, colorSuccess);
        // The index moves before the comparison: in a row of five, the fifth right swipe makes it
        // 5 and finishes the row.
        ++matchIndex == matchCount ? FinishRow() : NextTarget();
    }
}

void PanelGameQTEMatch::FinishRow()
{
    if (_type == EventType::LADDER_DEFENSE)
        m_turn = Turn::Won;
    else
        StartRoutine(CompleteSet());
}

void PanelGameQTEMatch::NextTarget()
{
    // Closes the gap, so that the next arrow is at x 0. With three arrows 320 apart, the first
    // right swipe sends the second arrow to 0 and the third to 320.
    for (size_t i = matchIndex; i < matchCount; ++i)
        matchObjects[i]->MoveMatch(static_cast<float>(i - matchIndex) * m_distance, MatchValues().MATCH_TIME_ANIM);
    Emphasize(*matchObjects[matchIndex]);
}

/// Ignores swipes for a moment after a wrong one: a mistake only costs time.
Routine PanelGameQTEMatch::MissTarget()
{
    matchError = true;
    co_await Seconds(MatchValues().MATCH_TIME_ERROR);
    matchError = false;
    // ErrorMatch stopped the arrow's hint, so it starts again here. The index still points to the
    // same arrow, as no swipe was accepted in the meantime.
    HintAt(*matchObjects[matchIndex]);
}

Routine PanelGameQTEMatch::CompleteSet()
{
    const float seconds = MatchValues().MATCH_TIME_ANIM;
    const float change = playerPin ? -MatchValues().MATCH_TIME_SUBTRACT : MatchValues().MATCH_TIME_ADD;
    const bool isLesson = GameManager::Mode() == eGameMode::TRAINING;
    // The change of rows itself uses up `seconds` of the hold. With 6 seconds left, 2 to subtract
    // and 0.5 for the change, a held player gets to 3.5, at -5 per second. In training, one
    // finished row ends the hold.
    const float to = isLesson ? 0.0f : std::clamp(matchTimer + change - seconds, 0.0f, matchTimerMax);
    const float perSecond = (to - matchTimer) / seconds;
    // Stops the countdown in Hold and makes Next return null, so swipes are ignored until the new
    // row is loaded.
    matchReset = true;
    spriteTimerFill->SetColor(colorSuccess);
    if (!labelTask->Text().empty() && (to > 0.0f || isLesson))
        labelTask->SetText(Texts::Get(playerPin ? "k_HOLD_SHORTER" : "k_HOLD_LONGER"));
    for (float left = seconds; left > 0.0f; left -= Time::Delta()) {
        matchTimer += Time::Delta() * perSecond;
        co_await NextFrame();
    }
    // The frames don't add up to exactly `seconds`, so the end value is set directly. If it is 0,
    // matchReset stays true until the next EnableQTE.
    matchTimer = to;
    if (to <= 0.0f) co_return; // no time is left for another row of arrows
    LoadTargets(MatchValues().MATCH_COUNT);
    matchReset = false;
    TweenColor::Begin(spriteTimerFill->Object(), seconds, colorDefault);
}

// --- On a ladder

Routine PanelGameQTEMatch::Defend()
{
    const GAMEPLAY_VARIABLES& v = MatchValues();
    // A Won left from an earlier event would keep the loop from starting.
    m_turn = Turn::Open;
    for (int turn = 0; turn < v.MATCH_TURNS_LADDER && m_turn != Turn::Won && !IsHeldBeaten(); ++turn) {
        // With four turns this is 0, 0.25, 0.5 and 0.75, so the second value of each pair isn't
        // quite reached. From 6 arrows to 3, the rows have 6, 6, 5 and 4, since ceil rounds up.
        const float part = static_cast<float>(turn) / static_cast<float>(v.MATCH_TURNS_LADDER);
        const auto between = [&](auto from, auto to) {
            return std::lerp(static_cast<float>(from), static_cast<float>(to), part);
        };
        LoadTargets(static_cast<int>(std::ceil(between(v.MATCH_COUNT_LADDER_MIN, v.MATCH_COUNT_LADDER_MAX))));
        matchTimerMax = between(v.MATCH_TIME_LADDER_MIN, v.MATCH_TIME_LADDER_MAX) +
                        Random::Range(-v.MATCH_TIME_LADDER_VARIANCE, v.MATCH_TIME_LADDER_VARIANCE);
        m_turn = Turn::Open;
        // Ends when ApplySwipe sets m_turn or when time runs out. In the second case m_turn is
        // still Open, which counts like Lost below, because only Won leaves the outer loop.
        for (matchTimer = matchTimerMax; matchTimer > 0.0f && m_turn == Turn::Open; matchTimer -= Time::Delta()) {
            ShowTime();
            co_await NextFrame();
        }
        ShowTurn();
        if (m_turn == Turn::Won) break;
        matchTimer = 0.0f; // swipes are ignored until the next turn
        // A turn that wasn't won goes out as SUCCESS, but not as the last report. The wait after
        // it lasts as long as the blow, so the next row comes only then.
        Report(EventResult::SUCCESS, 0, false);
        co_await Seconds(BlowSeconds());
    }
    m_touches.Clear();
    Report(EventResult::NULL_, 0, true);
}

void PanelGameQTEMatch::ShowTurn()
{
    // A turn that is still Open ran out of time and gets the colour of a failure too.
    const Color color = m_turn == Turn::Won ? colorSuccess : colorFailure;
    // resets the arrows that weren't swiped in time, since swipes have no effect now
    for (size_t i = matchIndex; i < matchCount; ++i) matchObjects[i]->ResetMatch(color);
    spriteTimerFill->SetColor(color);
    TweenColor::Begin(spriteTimerFill->Object(), MatchValues().MATCH_TIME_ANIM, colorDefault);
}
