/*
 * Runs the game of shrinking circles as a coroutine, either judged by the player's taps or scoring
 * by itself at random intervals. A tap only sets m_isTapped; the coroutine sees it in its next
 * frame, compares m_radius with m_target, and reports the result. Each hit is reported without a
 * reset, so that more can follow, and the end of the run with one. The flags m_isShrinking and
 * m_isTapped decide when a tap counts.
 */
#include "fight/hud/quicktime/PanelGameQTECircle.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/input/Gestures.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float fullSize = 560.0f; // diameter of the full circle in units
constexpr float appearSeconds = 0.5f;
constexpr float comeSeconds = 0.1f; // seconds that the next circle takes to fade in
constexpr float popSeconds = 0.125f;
constexpr float flashSeconds = 0.35f;
constexpr float ladderSeconds = 0.25f; // seconds from a tap until the blow lands, in attacks on a ladder

const GAMEPLAY_VARIABLES& Values() { return GameVariables::Instance().GameplayVariables; }

/// Whether the struck fighter has no health left.
bool IsBeaten()
{
    const ControlsScript* attacker = QuickTimeEvents::_info.ControlScript.Get();
    return attacker && attacker->opControlsScript->m_healthManager->IsBeaten();
}

}

void PanelGameQTECircle::Describe(Fields& f)
{
    PanelGameQTEObject::Describe(f);
    MEMBERS(f, objCombo, labelCombo, labelTap, spriteCircle, spriteTarget, spriteFlash, colorCircle, colorSuccess,
            colorFailure);
    SKIPPED(f, m_radius, m_target, m_isShrinking, m_isTapped);
}

void PanelGameQTECircle::EnableQTE(EventType type, float health, const QTEInfo& info)
{
    PanelGameQTEObject::EnableQTE(type, health, info);
    TweenAlpha::Begin(Object(), 0.0f, 0.0f);
    TweenAlpha::Begin(Object(), appearSeconds, 1.0f);
    // A run that is stopped midway can leave this set, and a tap before the new run's first circle
    // would then count.
    m_isShrinking = false;
    StopAllRoutines();
    StartRoutine(info.IsPlayerPin ? RunByItself() : RunForPlayer());
}

// --- Its pace

void PanelGameQTECircle::Pace::SpeedUp()
{
    // With 1.0 seconds, a step of 0.3 and a least of 0.5, the circles take 1.0, 0.7, 0.5 and then
    // stay at 0.5.
    shrinkSeconds = std::max(shrinkSeconds - shrinkStep, shrinkLeast);
    pauseSeconds = std::max(pauseSeconds - pauseStep, pauseLeast);
}

PanelGameQTECircle::Pace PanelGameQTECircle::FirstPace() const
{
    const GAMEPLAY_VARIABLES& v = Values();
    if (_type == EventType::LADDER_OFFENSE)
        return {v.CIRCLE_COUNT_LADDER,         v.CIRCLE_TIME_MAX_LADDER,       v.CIRCLE_TIME_MIN_LADDER,
                v.CIRCLE_TIME_INC_LADDER,      v.CIRCLE_TIME_DELAY_MAX_LADDER, v.CIRCLE_TIME_DELAY_MIN_LADDER,
                v.CIRCLE_TIME_DELAY_INC_LADDER};
    return {v.CIRCLE_COUNT,          v.CIRCLE_TIME_MAX,       v.CIRCLE_TIME_MIN,      v.CIRCLE_TIME_INC,
            v.CIRCLE_TIME_DELAY_MAX, v.CIRCLE_TIME_DELAY_MIN, v.CIRCLE_TIME_DELAY_INC};
}

float PanelGameQTECircle::DrawTarget() const
{
    const bool isLadder = _type == EventType::LADDER_OFFENSE;
    // The draw is the part of the way that the circle shrinks before it meets the ring: 0.75 gives
    // a ring of 0.25, which is 140 units wide.
    return 1.0f - Random::Range(isLadder ? Values().CIRCLE_TARGET_MIN_LADDER : Values().CIRCLE_TARGET_MIN,
                                isLadder ? Values().CIRCLE_TARGET_MAX_LADDER : Values().CIRCLE_TARGET_MAX);
}

// --- Circles for the player

Routine PanelGameQTECircle::RunForPlayer()
{
    Pace pace = FirstPace();
    SetCombo(0);
    labelTap->Object().SetActive(true);
    m_touches.Add(Gestures::On(GestureKind::TouchStart), this, [this](const Gesture&) { OnControllerPress(); });
    bool isHit = true;
    // Only a hit raises the count, and a miss ends the loop through isHit. Health is checked from
    // the second circle on.
    for (int hits = 0; isHit && hits < pace.hits && !(hits > 0 && IsBeaten());) {
        m_target = DrawTarget();
        spriteTarget->SetSize(static_cast<int>(m_target * fullSize), static_cast<int>(m_target * fullSize));
        spriteCircle->SetColor(colorCircle.WithAlpha(0.0f));
        TweenAlpha::Begin(spriteCircle->Object(), comeSeconds, colorCircle.a);
        SetRadius(1.0f);
        // Only the first circle waits until the panel has faded in; taps are ignored meanwhile, as
        // nothing shrinks yet.
        if (hits == 0) co_await Seconds(appearSeconds);
        m_isTapped = false;
        m_isShrinking = true;
        // A tap ends the loop before the radius changes again, so the verdict uses the size set
        // before the tap. Without a tap the time runs out, which is a miss.
        for (float left = pace.shrinkSeconds; left >= 0.0f && !m_isTapped; left -= Time::Delta()) {
            SetRadius(std::max(left, 0.0f) / pace.shrinkSeconds);
            co_await NextFrame();
        }
        m_isShrinking = false;
        isHit = m_isTapped && IsOnTarget();
        ShowVerdict(isHit);
        if (isHit) {
            // The first hit is reported as 0, though the label then shows x1.
            QuickTimeEvents::OnQTEResultEvent(_type, EventResult::SUCCESS, hits, false);
            SetCombo(++hits);
            labelTap->Object().SetActive(false);
            // The wait lasts at least until the blow is due, so the loop checks the opponent's
            // health after that. With a pause of 0.5, a blow after 0.25 and BlowSeconds of 1.0, it
            // is 1.0.
            co_await Seconds(std::max(pace.pauseSeconds + UntilBlow(), BlowSeconds()));
            pace.SpeedUp();
        } else {
            co_await Seconds(_type == EventType::LADDER_OFFENSE ? ladderSeconds : pace.pauseSeconds);
        }
    }
    m_touches.Clear();
    Report(EventResult::NULL_, 0, true);
}

void PanelGameQTECircle::OnControllerPress()
{
    // The exchange comes last, so that a press during a pause or between circles doesn't use up
    // the tap. Further taps on the same circle are dropped.
    if (KRN::isPaused() || !m_isShrinking || std::exchange(m_isTapped, true)) return;
    QuickTimeEvents::OnQTEValidInputEvent(_type);
}

std::optional<int> PanelGameQTECircle::CountForComputer() const
{
    // A count is only returned while a ladder circle waits for its tap; PanelGameQTE then hands
    // the event over to the computer.
    return _type == EventType::LADDER_OFFENSE && m_isShrinking && !m_isTapped ? std::optional(0) : std::nullopt;
}

bool PanelGameQTECircle::IsOnTarget() const
{
    // the threshold limits the distance between the two rims; the sizes differ by twice as much
    return std::abs(m_radius - m_target) <= 2.0f * Values().CIRCLE_TARGET_THRESHOLD;
}

// --- Blows of the computer

Routine PanelGameQTECircle::RunByItself()
{
    const int most = Random::Range(Values().CIRCLE_COUNT_OPP, Values().CIRCLE_COUNT_OPP_MAX + 1);
    SetCombo(0);
    labelTap->Object().SetActive(false);
    SetRadius(0.0f);
    spriteTarget->SetSize(0, 0);
    for (int hits = 0; hits < most;) {
        co_await Seconds(Random::Range(0.5f, 1.0f));
        QuickTimeEvents::OnQTEResultEvent(_type, EventResult::SUCCESS, hits, false);
        co_await Seconds(UntilBlow());
        SetCombo(++hits);
        // The count rises when the blow lands, and this waits for the rest: 0.6 seconds if
        // BlowSeconds is 1.0 and the blow lands after 0.4. A blow that lands later than
        // BlowSeconds adds no wait.
        co_await Seconds(std::max(BlowSeconds() - UntilBlow(), 0.0f));
    }
    Report(EventResult::NULL_, 0, true);
}

/// Seconds from the player's tap until the fighter's blow lands.
float PanelGameQTECircle::UntilBlow() const
{
    const Ptr<Card> card = QuickTimeEvents::_info.ControlScript->GetCurrentCard();
    return _type == EventType::LADDER_OFFENSE || !card ? ladderSeconds : card->m_loopDamageTime;
}

// --- Display

/// Shows whether the player has tapped when the shrinking circle met the ring on the screen. The flash is only shown if
/// the player has tapped at all.
void PanelGameQTECircle::ShowVerdict(bool isHit)
{
    const Color color = isHit ? colorSuccess : colorFailure;
    TweenAlpha::Begin(spriteCircle->Object(), 0.0f, 1.0f);
    spriteCircle->SetColor(color);
    if (!m_isTapped) return;
    spriteFlash->SetColor(color);
    TweenAlpha::Begin(spriteFlash->Object(), flashSeconds, 0.0f);
}

void PanelGameQTECircle::SetRadius(float radius)
{
    m_radius = radius;
    spriteCircle->SetSize(static_cast<int>(radius * fullSize), static_cast<int>(radius * fullSize));
}

void PanelGameQTECircle::SetCombo(int combo)
{
    objCombo->SetActive(combo > 0);
    labelCombo->SetText(Text::Format("x{0}", combo));
    // Each change starts the counter enlarged and lets it shrink to its normal size, so that it
    // pops.
    objCombo->SetLocalScale(Vec3(1.25f));
    TweenScale::Begin(*objCombo, popSeconds, Vec3(1.0f));
}
