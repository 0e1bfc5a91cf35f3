#include "fight/ai/ComputerVerdicts.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/scene/Time.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/presentation/PinCalls.h"

#include <algorithm>
#include <limits>

namespace {

using Type = QTEInfo::EventType;
using Verdict = QuickTimeEvents::EventResult;

constexpr float countSeconds = 0.9f;
constexpr float holdSeconds = 3.0f;
constexpr float kickSeconds = 1.5f, kickChance = 0.8f;
// The fighter's chances to get free at one count of a pin: the smallest, the largest, and that of a last chance.
constexpr float leastChance = 0.18f;
constexpr float mostChance = 0.9f;
constexpr float lastChance = 0.35f;

bool IsPin(Type type) { return type == Type::PIN || type == Type::PIN_FORCE_END; }

}

void ComputerVerdicts::OnStarted()
{
    m_random.Reset(static_cast<uint64_t>(Random::Range(0, std::numeric_limits<int>::max())));
    m_begins = QuickTimeEvents::OnQTEDisplayEvent.Connect([this](Type type, float value, auto&&) {
        // only if the computer plays for the player; otherwise a person decides the event on the screen
        if (KRN::GetCPU(1)) Begin(type, value);
    });
    m_takesOver = QuickTimeEvents::OnQTEHandOverEvent.Connect([this](int counted) {
        if (KRN::GetCPU(1)) Begin(QuickTimeEvents::_running.type, QuickTimeEvents::_running.value, counted);
    });
    m_ends = QuickTimeEvents::OnQTEResetEvent.Connect([this] {
        if (IsPin(std::exchange(m_type, Type::NULL_))) PinCalls::End();
    });
}

void ComputerVerdicts::Begin(Type type, float value, int counted)
{
    m_type = type;
    m_health = value;
    m_count = counted;
    m_hasDecided = false;
    const bool isPin = IsPin(type);
    if (isPin) PinCalls::Begin(countSeconds);
    const bool isLadder = type == Type::LADDER_OFFENSE || type == Type::LADDER_DEFENSE;
    m_secondsLeft = isPin ? countSeconds : isLadder ? kickSeconds : type == Type::DAMAGE_BAR ? value : holdSeconds;
}

void ComputerVerdicts::OnFrame()
{
    if (m_type == Type::NULL_ || (m_secondsLeft -= Time::Delta()) > 0.0f) return;
    if (std::exchange(m_hasDecided, true) && !KRN::GetCPU(1)) return LetPersonDecide();
    switch (m_type) {
    case Type::PIN:
    case Type::PIN_FORCE_END:
        return CountPin();
    case Type::DAMAGE_BAR:
        return EndDamageBar();
    case Type::LADDER_OFFENSE:
    case Type::LADDER_DEFENSE:
        return KickFromLadder();
    default:
        return End(Verdict::NULL_, 0);
    }
}

/// Lets a person decide the rest of the event after taking over from the computer. The computer decides one count or
/// blow first, or the person could delay the event again and again.
void ComputerVerdicts::LetPersonDecide()
{
    if (IsPin(std::exchange(m_type, Type::NULL_))) PinCalls::End();
    QuickTimeEvents::OnQTEHandOverEvent(m_count);
}

/// Decides one count of a pin. The result is reported as if the player had reacted to the pin: as a success if the
/// player's fighter gets free or holds the opponent down, otherwise as a failure.
void ComputerVerdicts::CountPin()
{
    ++m_count;
    m_secondsLeft = countSeconds;
    const float strength = m_health / GameVariables::Instance().GameplayVariables.PIN_HEALTH_PERCENT_MAX;
    // If the special forces the pin, the pinned fighter only gets free at the last count, and only with a last chance.
    const ControlsScript* pinning = QuickTimeEvents::_info.ControlScript.Get();
    const bool isLastChance =
        m_count == QuickTimeEvents::fullCount && pinning && pinning->opControlsScript->pins.lastChanceNum >= 1;
    const float chance = m_type == Type::PIN ? std::clamp(strength, leastChance, mostChance)
                         : isLastChance      ? lastChance
                                             : 0.0f;
    const bool getsFree = m_random.Value() < chance;
    getsFree ? PinCalls::Break() : PinCalls::Count(m_count, countSeconds);
    const bool isHit = getsFree == QuickTimeEvents::_info.IsPlayerPin;
    if (getsFree || m_count == QuickTimeEvents::fullCount) End(isHit ? Verdict::CRITICAL : Verdict::FAIL, m_count);
}

/// The fighter on the ladder kicks the opponent who shakes it, until a kick misses or the opponent is beaten.
void ComputerVerdicts::KickFromLadder()
{
    const ControlsScript* climber = QuickTimeEvents::_info.ControlScript.Get();
    const bool isOver = !climber || climber->opControlsScript->m_healthManager->IsBeaten();
    if (isOver || m_random.Value() > kickChance) return End(Verdict::NULL_, 0);
    m_secondsLeft = kickSeconds;
    QuickTimeEvents::OnQTEResult(m_type, Verdict::SUCCESS, 0);
}

/// Decides at random how the damage bar changes the damage; in half of the cases, the damage stays as it is.
void ComputerVerdicts::EndDamageBar()
{
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const float drawn = m_random.Value();
    const int percent = drawn < 0.2f   ? variables.QTE_DAMAGE_BAR_DAMAGE_PERCENT_PRIMARY
                        : drawn < 0.5f ? variables.QTE_DAMAGE_BAR_DAMAGE_PERCENT_SECONDARY
                                       : 0;
    const Verdict result = drawn < 0.2f ? Verdict::CRITICAL : drawn < 0.5f ? Verdict::SUCCESS : Verdict::FAIL;
    End(result, QuickTimeEvents::_info.IsPlayerPin ? 100 + percent : 100 - percent);
}

void ComputerVerdicts::End(Verdict result, int count)
{
    const Type type = std::exchange(m_type, Type::NULL_);
    if (IsPin(type)) PinCalls::End();
    QuickTimeEvents::OnQTEResult(type, result, count);
}

void ComputerVerdicts::Describe(Fields& f)
{
    SKIPPED(f, m_random, m_begins, m_takesOver, m_ends, m_type, m_health, m_secondsLeft, m_count, m_hasDecided);
}
