/*
 * Runs a bar that fills once and turns the place where it stops into a percentage of damage.
 * EnableQTE resets the widgets, lays out two neighbouring zones by the fighters' ratings and
 * starts Run, which moves the bar frame by frame. During the run a press only stops the bar and
 * sets m_isTapped; Run sees this in its next step, reads the result from the bar's value and
 * reports it. The zones and m_waits must be set before Run starts, since it may halt in the middle
 * of the perfect zone.
 */
#include "fight/hud/quicktime/PanelGameQTEDamageBar.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "engine/input/Gestures.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/hud/notices/FightTips.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

constexpr float beforeRun = 0.1f; // seconds before the bar begins to fill
constexpr float lastTap = 0.99f;  // the part of the bar after which a tap comes too late
constexpr int normalDamage = 100; // percent of the usual damage if the player doesn't hit a zone
constexpr double longest = 8.0;   // seconds that the bar waits for the player at most

const GAMEPLAY_VARIABLES& BarValues() { return GameVariables::Instance().GameplayVariables; }

// Turns 0 to 1 into a local x with 0 at the bar's middle: on a bar 400 units long, 0.25 lies at
// -100.
float PlaceOnBar(float value) { return (value - 0.5f) * static_cast<float>(BarValues().QTE_DAMAGE_BAR_LENGTH); }

float RatingOf(const ControlsScript& fighter) { return fighter.m_CharacterDetailsRef->m_CharRatingClassBonus; }

}

void PanelGameQTEDamageBar::Describe(Fields& f)
{
    PanelGameQTEObject::Describe(f);
    MEMBERS(f, barMeter, spriteHitZone, spriteHitZoneSec, objMarker, objIndicator, labelResult, labelResultDamage,
            colorPerfect, colorGood, colorMiss);
    SKIPPED(f, m_perfect, m_good, m_isPlayersMove, m_waits, m_isMoving, m_isTapped);
}

void PanelGameQTEDamageBar::EnableQTE(EventType type, float duration, const QTEInfo& info)
{
    PanelGameQTEObject::EnableQTE(type, duration, info);
    const ControlsScript& attacker = *info.ControlScript;
    const float lead = RatingOf(attacker) - RatingOf(*attacker.opControlsScript);
    m_isPlayersMove = info.IsPlayerPin;
    // `lead` is the attacker's. It changes sign for a defending player, so a positive number means
    // a better rated player in both roles.
    ChooseZones(m_isPlayersMove ? lead : -lead);
    barMeter->SetValue(0.0f, false);
    objMarker->SetActive(false);
    objIndicator->SetActive(false);
    const std::string task = FightTips::Explain("Bar");
    m_waits = !task.empty() && FightTips::MayWait();
    labelResult->SetText("");
    ShowText(*labelResultDamage, task);
    StopAllRoutines();
    StartRoutine(Run(duration));
}

// --- Its zones

float PanelGameQTEDamageBar::ZoneSize(float ratingDifference)
{
    const float usual = BarValues().QTE_DAMAGE_BAR_ZONE_PRIMARY_SIZE_BASE;
    const float most = ratingDifference > 0.0f ? BarValues().QTE_DAMAGE_BAR_ZONE_PRIMARY_SIZE_MAX
                                               : BarValues().QTE_DAMAGE_BAR_ZONE_PRIMARY_SIZE_MIN;
    // With a base of 10, a maximum of 20 and a full difference of 100, a lead of 50 goes half the
    // way: 15 percent, returned as 0.15. A lead above 100 stays at 20 percent.
    const float part = std::min(std::abs(ratingDifference) / BarValues().QTE_DAMAGE_BAR_RATING_DIFF_MAX, 1.0f);
    return (usual + (most - usual) * part) / 100.0f;
}

void PanelGameQTEDamageBar::ChooseZones(float ratingDifference)
{
    const float perfect = ZoneSize(ratingDifference), good = perfect * BarValues().QTE_DAMAGE_BAR_ZONE_SEC_SIZE_FACTOR;
    // If both widths add up to no more than 0.45, the good zone ends before 0.95, short of
    // `lastTap`. For widths of 0.1 and 0.2 the middle lies between 0.5 and 0.65; at 0.65 the zones
    // are 0.6 to 0.7 and 0.7 to 0.9.
    const float middle = Random::Range(0.5f, 0.95f - perfect - good);
    m_perfect = {middle - perfect / 2.0f, middle + perfect / 2.0f};
    m_good = {m_perfect.to, m_perfect.to + good};
    LayOut(*spriteHitZone, m_perfect);
    LayOut(*spriteHitZoneSec, m_good);
}

void PanelGameQTEDamageBar::LayOut(Widget& sprite, const Zone& zone)
{
    sprite.SetWidth(static_cast<int>(PlaceOnBar(zone.to) - PlaceOnBar(zone.from)));
    sprite.Object().SetLocalX(PlaceOnBar((zone.from + zone.to) / 2.0f));
}

// --- Its run

Routine PanelGameQTEDamageBar::Run(float duration)
{
    objIndicator->SetActive(true);
    co_await Seconds(beforeRun);
    m_touches.Add(Gestures::On(GestureKind::TouchStart), this, [this](const Gesture&) { OnControllerPress(); });
    m_isTapped = false;
    for (m_isMoving = true; m_isMoving && !m_isTapped;) {
        barMeter->SetValue(std::min(barMeter->Value() + Time::Delta() / duration, 1.0f));
        if (const float middle = (m_perfect.from + m_perfect.to) / 2.0f; m_waits && barMeter->Value() >= middle) {
            // Must be cleared before the wait, because OnControllerPress ignores presses while it
            // is set. The bar goes back to the exact middle, so a press during the wait gives a
            // perfect result; without one, the bar fills on after `longest` seconds.
            m_waits = false;
            barMeter->SetValue(middle);
            co_await WaitForPlayer(longest);
        }
        // A full bar ends the run as a miss, since 1.0 lies outside both zones.
        m_isMoving = barMeter->Value() < 1.0f;
        co_await NextFrame();
    }
    m_isMoving = false;
    m_touches.Clear();
    const EventResult verdict = GetMeterResult();
    const int percent = Judge(verdict);
    objMarker->SetLocalX(PlaceOnBar(barMeter->Value()));
    objMarker->SetActive(true);
    co_await Seconds(BarValues().POST_PIN_DELAY);
    Report(verdict, percent, true);
}

void PanelGameQTEDamageBar::OnControllerPress()
{
    // A paused fight blocks presses, except when WaitForPlayer paused it for this very press.
    if ((KRN::isPaused() && !IsWaiting()) || m_waits || !m_isMoving || m_isTapped) return;
    // A press between 0.99 and 1 puts the bar back to 0.99, so that it counts as a miss.
    barMeter->SetValue(std::min(barMeter->Value(), lastTap));
    m_isTapped = true;
    EndPause();
}

PanelGameQTE::EventResult PanelGameQTEDamageBar::GetMeterResult() const
{
    if (m_perfect.Contains(barMeter->Value())) return EventResult::CRITICAL;
    return m_good.Contains(barMeter->Value()) ? EventResult::SUCCESS : EventResult::FAIL;
}

/// Shows the verdict and returns the damage in percent.
int PanelGameQTEDamageBar::Judge(EventResult verdict) const
{
    const bool isPerfect = verdict == EventResult::CRITICAL;
    if (verdict == EventResult::FAIL) {
        labelResult->SetText(Texts::Get("k_QTE_DAMAGEBAR_MISS"));
        labelResult->SetColor(colorMiss);
        labelResultDamage->SetText(Texts::Get("k_QTE_DAMAGEBAR_NORMALDAMAGE"));
        return normalDamage;
    }
    const int change = isPerfect ? BarValues().QTE_DAMAGE_BAR_DAMAGE_PERCENT_PRIMARY
                                 : BarValues().QTE_DAMAGE_BAR_DAMAGE_PERCENT_SECONDARY;
    const char* name = m_isPlayersMove ? (isPerfect ? "k_QTE_DAMAGEBAR_PERFECTHIT" : "k_QTE_DAMAGEBAR_GOODHIT")
                                       : (isPerfect ? "k_QTE_DAMAGEBAR_PERFECTBLOCK" : "k_QTE_DAMAGEBAR_GOODBLOCK");
    labelResult->SetText(Texts::Get(name));
    labelResult->SetColor(isPerfect ? colorPerfect : colorGood);
    labelResultDamage->SetText(
        Texts::Format(m_isPlayersMove ? "k_QTE_DAMAGEBAR_DAMAGEEXTRA" : "k_QTE_DAMAGEBAR_DAMAGEREDUCED", change));
    // With a change of 25, an attacking player deals 125 percent and a defending one takes 75.
    return m_isPlayersMove ? normalDamage + change : normalDamage - change;
}
