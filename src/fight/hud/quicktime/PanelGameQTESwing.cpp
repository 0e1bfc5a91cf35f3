#include "fight/hud/quicktime/PanelGameQTESwing.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "engine/input/Gestures.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/TrainingFightSetup.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hud/notices/FightTips.h"
#include "fight/presentation/PinCalls.h"
#include "player/PlayerData.h"

#include <algorithm>
#include <limits>

namespace {

constexpr float beforeCount = 0.1f; // seconds before each count
constexpr float introSeconds = 1.0f;
constexpr int lastHintLevel = 4;
constexpr float forcedSpeed = 1.1f;
constexpr float lastSwing = 0.99f; // the part of the bar after which a tap comes too late
constexpr Color hitColor{0.0f, 1.0f, 0.0f, 1.0f};
// colour of the text for a miss, which is also readable on a red mat
constexpr Color missColor{1.0f, 0.55f, 0.4f, 1.0f};

float Between(float from, float to, float part) { return from + (to - from) * std::clamp(part, 0.0f, 1.0f); }

}

void PanelGameQTESwing::Describe(Fields& f)
{
    PanelGameQTEObject::Describe(f);
    MEMBERS(f, labelDesc, labelRule, objBar, barMeter, objHitZone, spriteHitZone, objMarker, labelResult, objIndicator,
            hint);
    SKIPPED(f, m_values, m_lastChance, m_earlyPin, zoneSize, zoneMiddle, meterSpeed, meterActive, markerSet,
            tutorialFail, pinCount, pinHealth, isPlayerPinned, m_task, m_pinning, m_verdict);
}

void PanelGameQTESwing::EnableQTE(EventType type, float health, const QTEInfo& info)
{
    PanelGameQTEObject::EnableQTE(type, health, info);
    m_values = GameVariables::Instance().GameplayVariables;
    m_lastChance = Random::Range(m_values.PIN_LAST_CHANCE_MIN, m_values.PIN_LAST_CHANCE_MAX);
    m_earlyPin = Random::Range(m_values.PIN_EARLY_MULTI_MIN, m_values.PIN_EARLY_MULTI_MAX);
    EaseForBeginners();
    pinCount = info.counted;
    pinHealth = health;
    isPlayerPinned = info.IsPlayerPin;
    m_pinning = info.ControlScript;
    m_task.clear();
    labelResult->SetText("");
    ShowRule();
    LoadMeter();
}

/// Tells what the player has to do, and what makes it easier. It stands above the bar until the pin is over. A pin that
/// asks for a single press at its end has a text of its own.
void PanelGameQTESwing::ShowRule()
{
    const char* rule = isPlayerPinned ? "k_PIN_RULE_PINNED" : "k_PIN_RULE_PINNING";
    labelRule->SetText(_type == EventType::PIN ? Texts::Get(rule) : "");
}

/// Lowers the top speed and widens the narrowest zone, the more so the lower the player's level is.
void PanelGameQTESwing::EaseForBeginners()
{
    const float level = static_cast<float>(PlayerData::Level()) / m_values.PIN_PLAYER_EARLY_LVL;
    if (level > 1.0f) return;
    const float part = Between(m_values.PIN_PLAYER_EARLY_MIN, m_values.PIN_PLAYER_EARLY_MAX, level);
    m_values.PIN_METER_SPEED_MAX = Between(m_values.PIN_METER_SPEED_MIN, m_values.PIN_METER_SPEED_MAX, part);
    m_values.PIN_ZONE_SIZE_MIN = Between(m_values.PIN_ZONE_SIZE_MAX, m_values.PIN_ZONE_SIZE_MIN, part);
}

/// Chooses the explanation that is shown with each bar of this pin. Only the player's first pins are explained, whoever
/// is pinned; the lesson about pins counts as one of them, and has texts of its own.
void PanelGameQTESwing::ChooseExplanation()
{
    constexpr int explained = 3;
    if (!FightTips::MayWait() || !FightTips::CountShowing("Pins", explained)) return;
    const bool isTaughtOtherwise = TutorialManager::Tutorial() == eTutorial::GAMEPLAY_2 && !isPlayerPinned;
    if (isTaughtOtherwise) return;
    m_task = isPlayerPinned ? "k_TIP_KickOut" : _type == EventType::PIN ? "k_TIP_HoldDown" : "k_TIP_HoldLast";
}

const ControlsScript& PanelGameQTESwing::Pinned() const { return *m_pinning->opControlsScript; }

// --- Which count comes

void PanelGameQTESwing::LoadMeter()
{
    StopAllRoutines();
    tutorialFail = false;
    const bool isForced = _type == EventType::PIN_FORCE_END;
    const bool hasLastChance = isForced && Pinned().pins.lastChanceNum >= 1;
    objBar->SetActive(!isForced || hasLastChance);
    if (hasLastChance && pinCount == QuickTimeEvents::fullCount - 1) return StartLastChance();
    if (isForced) {
        StartRoutine(RunForcedCount());
        return;
    }
    SetUp(CountForPin());
    if (pinCount > 0) {
        StartRoutine(RunCount("", 0.0f));
        return;
    }
    ChooseExplanation();
    labelDesc->SetText(Texts::Get("k_PIN_MOMENT"));
    hint->SetActive(false); // hidden until a press is needed
    StartRoutine(RunCount(PlayerData::Level() <= lastHintLevel ? "k_TAP_IN_BLUE" : "", introSeconds));
}

PanelGameQTESwing::Count PanelGameQTESwing::CountForPin() const
{
    float health = pinHealth;
    if (!isPlayerPinned && Pinned().pins.lastChanceNum >= 1) health = m_values.PIN_HEALTH_PERCENT_MAX * m_lastChance;
    if (m_pinning->pins.isEarlyPinActive) health *= m_earlyPin;
    // The difficulty rises with each count for the pinning player, and falls for the pinned one.
    return {health, isPlayerPinned ? QuickTimeEvents::fullCount - 1 - pinCount : pinCount};
}

void PanelGameQTESwing::StartLastChance()
{
    ChooseExplanation();
    if (isPlayerPinned)
        SetUp({pinHealth, 0});
    else
        SetUp({m_values.PIN_HEALTH_PERCENT_MAX * m_lastChance, 2});
    const char* text = isPlayerPinned ? "k_PIN_MOMENT_LASTCHANCE" : "k_PIN_MOMENT_LASTCHANCE_OPP";
    StartRoutine(RunCount(text, Random::Range(0.5f, 1.0f)));
}

/// Returns the factor on the bar's speed: one half in a drill for beginners, otherwise 1.
static float PaceOfDrill()
{
    const bool isSlow =
        TrainingFightSetup::ActiveScenario() && TrainingFightSetup::ActiveDifficulty() == Difficulty::Beginner;
    return isSlow ? 0.5f : 1.0f;
}

/// Prepares the bar for a count: its speed, and the zone in which the player must press. The more health the pinned
/// fighter has, the easier it is to get free, and the harder it is to hold that fighter down.
void PanelGameQTESwing::SetUp(Count count)
{
    const float most = m_values.PIN_HEALTH_PERCENT_MAX;
    const float fresh = std::clamp(count.health, m_values.PIN_HEALTH_PERCENT_MIN, most) / most;
    const float difficulty = isPlayerPinned ? 1.0f - fresh : fresh;
    const auto easier = static_cast<float>(2 - count.pass);
    meterSpeed = Between(m_values.PIN_METER_SPEED_MIN, m_values.PIN_METER_SPEED_MAX, difficulty);
    meterSpeed -=
        m_values.PIN_COUNT_SPEED_DECREASE * easier * Random::Range(m_values.PIN_COUNT_SPEED_DECREASE_VAR, 1.0f);
    meterSpeed *= PaceOfDrill();
    zoneSize = Between(m_values.PIN_ZONE_SIZE_MAX, m_values.PIN_ZONE_SIZE_MIN, difficulty);
    zoneSize += m_values.PIN_COUNT_ZONE_INCREASE * easier * Random::Range(m_values.PIN_COUNT_ZONE_INCREASE_VAR, 1.0f);
    zoneMiddle = Random::Range(0.5f, 0.95f - zoneSize);
    HideMarks();
    LayOut();
}

void PanelGameQTESwing::HideMarks()
{
    meterActive = false;
    barMeter->SetValue(0.0f, false);
    objMarker->SetActive(false);
    objIndicator->SetActive(false);
}

void PanelGameQTESwing::LayOut()
{
    const auto length = static_cast<float>(m_values.PIN_METER_LENGTH);
    objHitZone->SetActive(true);
    spriteHitZone->SetWidth(static_cast<int>(zoneSize * length));
    objHitZone->SetLocalPosition({(zoneMiddle - 0.5f) * length, 0.0f, 0.0f});
}

// --- One count

/// Runs one count of the pin. The instruction appears when the player can act.
Routine PanelGameQTESwing::RunCount(std::string text, float seconds)
{
    // if the player is the one who pins, the result of the previous count stays visible
    if (pinCount == 0 || isPlayerPinned) labelResult->SetText("");
    if (seconds > 0.0f) co_await Seconds(seconds);
    ShowText(*labelDesc, text);
    objIndicator->SetActive(true);
    hint->SetActive(true);
    co_await Seconds(beforeCount);

    m_touches.Add(Gestures::On(GestureKind::TouchStart), this, [this](const Gesture&) { OnTouchStart(); });
    // the referee calls the next number only after the bar has reached the zone, in which the player must press
    BeginCount((zoneMiddle - zoneSize / 2.0f) / meterSpeed);
    markerSet = false;
    while (!markerSet && meterActive) {
        Advance();
        if (IsLesson() && barMeter->Value() >= zoneMiddle) co_await WaitInZone();
        co_await NextFrame();
    }
    const bool isBroken = Judge();
    m_touches.Clear();
    while (meterActive) {
        Advance();
        co_await NextFrame();
    }
    co_await Seconds(m_values.POST_PIN_DELAY);
    EndCount(isBroken);
}

void PanelGameQTESwing::BeginCount(float silence)
{
    ++pinCount;
    meterActive = true;
    PinCalls::Begin(silence);
}

void PanelGameQTESwing::EndCount(bool isBroken)
{
    if (!isBroken && pinCount < QuickTimeEvents::fullCount) return LoadMeter();
    PinCalls::End();
    Report(m_verdict, pinCount, true);
}

void PanelGameQTESwing::LocalMpAbort()
{
    if (pinCount > 0) PinCalls::End();
    PanelGameQTEObject::LocalMpAbort();
}

std::optional<int> PanelGameQTESwing::CountForComputer() const
{
    return meterActive && !markerSet ? std::optional(pinCount - 1) : std::nullopt;
}

bool PanelGameQTESwing::IsLesson() const
{
    return !m_task.empty() || (!isPlayerPinned && TutorialManager::Tutorial() == eTutorial::GAMEPLAY_2);
}

/// Waits in the zone until the player presses: in the lesson itself without a time limit, otherwise for some seconds.
Routine PanelGameQTESwing::WaitInZone()
{
    constexpr double longest = 8.0, forEver = std::numeric_limits<double>::infinity();
    if (!m_task.empty()) labelResult->SetText(""); // the explanation takes the place of the last count's result
    ShowText(*labelDesc, m_task);
    co_await WaitForPlayer(m_task.empty() ? forEver : longest);
    if (!markerSet) m_task.clear();
}

void PanelGameQTESwing::Advance()
{
    const float next = barMeter->Value() + meterSpeed * Time::Delta();
    barMeter->SetValue(!markerSet && IsLesson() ? std::min(next, zoneMiddle) : next);
    if (barMeter->Value() >= 1.0f) meterActive = false;
}

/// Whether a press comes so soon after the bar's beginning that the player can't have meant the bar: until a moment
/// ago, the same button was a strike.
bool PanelGameQTESwing::IsFromBefore() const
{
    constexpr float toReact = 0.25f; // seconds
    return barMeter->Value() < toReact * meterSpeed && GetMeterResult() == EventResult::FAIL;
}

void PanelGameQTESwing::OnTouchStart()
{
    if ((KRN::isPaused() && !IsWaiting()) || !meterActive || markerSet || IsFromBefore()) return;
    if (IsLesson() && GetMeterResult() == EventResult::FAIL && !std::exchange(tutorialFail, true))
        return barMeter->SetValue(0.0f);
    barMeter->SetValue(std::min(barMeter->Value(), lastSwing));
    markerSet = true;
    EndPause();
}

PanelGameQTESwing::EventResult PanelGameQTESwing::GetMeterResult() const
{
    const float distance = std::abs(barMeter->Value() - zoneMiddle);
    return distance < zoneSize / 2.0f ? EventResult::CRITICAL : EventResult::FAIL;
}

/// Judges the player's press. True if the pin is broken by it.
bool PanelGameQTESwing::Judge()
{
    m_verdict = GetMeterResult();
    const bool isHit = m_verdict == EventResult::CRITICAL;
    // the bar is drawn clearly inside the zone, so that the hit is obvious
    if (isHit)
        barMeter->SetValue(std::clamp(barMeter->Value(), zoneMiddle - zoneSize / 4.0f, zoneMiddle + zoneSize / 4.0f));
    ShowVerdict();
    if (isHit != isPlayerPinned) {
        constexpr float earliestStop = 0.2f;
        const float rest = (1.0f - barMeter->Value()) / meterSpeed;
        CallNumber(rest + m_values.POST_PIN_DELAY + beforeCount + earliestStop);
        return false;
    }
    PinCalls::Break();
    return true;
}

/// Lets the referee call the number of this count, and no other one for `silence` seconds. After the last number, the
/// match counts as decided, although the pin lasts until the bar is full.
void PanelGameQTESwing::CallNumber(float silence) const
{
    PinCalls::Count(pinCount, silence);
    if (pinCount == QuickTimeEvents::fullCount) QuickTimeEvents::OnPinHeld(_type, m_verdict, pinCount);
}

void PanelGameQTESwing::ShowVerdict()
{
    const bool isHit = m_verdict == EventResult::CRITICAL;
    const bool isEarly = barMeter->Value() < zoneMiddle;
    const char* text = isHit     ? isPlayerPinned ? "k_CRITICAL_PLAYER" : "k_CRITICAL"
                       : isEarly ? "k_TOO_EARLY"
                                 : "k_TOO_LATE";
    labelResult->SetText(isHit && !isPlayerPinned ? Texts::Format(text, pinCount, QuickTimeEvents::fullCount)
                                                  : Texts::Get(text));
    labelResult->SetColor(isHit ? hitColor : missColor);
    labelDesc->SetText("");
    objMarker->SetLocalPosition(
        {(barMeter->Value() - 0.5f) * static_cast<float>(m_values.PIN_METER_LENGTH), 0.0f, 0.0f});
    objMarker->SetActive(true);
    objIndicator->SetActive(false); // the bar goes on after the tap, but without its indicator
}

/// A count that nothing can stop. The text says why; if a last chance follows, it tells the player to get ready.
Routine PanelGameQTESwing::RunForcedCount()
{
    HideMarks();
    objHitZone->SetActive(false);
    const bool hasLastChance = Pinned().pins.lastChanceNum >= 1;
    hint->SetActive(hasLastChance);
    labelDesc->SetText(Texts::Get(hasLastChance    ? "k_PIN_GET_READY"
                                  : isPlayerPinned ? "k_PIN_TOO_WEAK"
                                                   : "k_PIN_OPPONENT_TOO_WEAK"));
    constexpr float half = 0.5f / forcedSpeed;
    BeginCount(half);
    m_verdict = EventResult::CRITICAL;
    co_await Seconds(half);
    CallNumber(2.0f * half);
    co_await Seconds(half);
    EndCount(false);
}
