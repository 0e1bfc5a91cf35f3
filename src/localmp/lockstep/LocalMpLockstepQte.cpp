#include "localmp/lockstep/LocalMpLockstepQte.h"

#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/presentation/PinCalls.h"
#include "localmp/lockstep/LocalMpJumbotronSync.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpLockstepSynthetic.h"
#include "ui/framework/UIManager.h"

#include <algorithm>
#include <cstdlib>
#include <fmt/format.h>
#include <map>
#include <ranges>

namespace {

using Type = QuickTimeEvents::EventType;
using Verdict = QuickTimeEvents::EventResult;
using Self = LocalMpLockstepQte;
using Outcome = Self::Outcome;

RunningQuickTimeEvent shown;

/// For each verdict (the result of a pin, hold or damage bar), by its step and player: whether it has counted. If the
/// step runs again, the verdict is judged anew, and may count differently.
std::map<std::pair<int, int>, bool>& AppliedVerdicts()
{
    static auto& judged = *new std::map<std::pair<int, int>, bool>;
    return judged;
}

bool IsPin(Type type) { return type == Type::PIN || type == Type::PIN_FORCE_END; }

uint8_t KindOf(Type type, Verdict result)
{
    switch (type) {
    case Type::PIN:
    case Type::PIN_FORCE_END:
        return Self::EventPinVerdict;
    case Type::DAMAGE_BAR:
        return Self::EventDamageBarVerdict;
    case Type::SUBMISSION_TAP:
        return result == Verdict::SUCCESS ? Self::EventTapHit : Self::EventTapEnd;
    case Type::SUBMISSION:
        return Self::EventTapEnd;
    default:
        return Self::EventQteBreak;
    }
}

/// Returns the outcome of a pin. `told` is the result of the meter by which the players decide it. If the meter has
/// ended early, without a result or a full count, the pin fails.
Outcome OfPin(const Outcome& told, int player)
{
    const bool isWhole =
        told.result != Verdict::NULL_ && (std::abs(told.count) >= QuickTimeEvents::fullCount ||
                                          (told.result != Verdict::CRITICAL && told.type != Type::PIN_FORCE_END));
    Outcome outcome = isWhole ? told : Outcome{Type::PIN, Verdict::FAIL, 0};
    // In a pin by player 2, the fight expects the result of player 1, who tries to get free, so the verdict is
    // reversed.
    if (player == 2) outcome.result = outcome.result == Verdict::CRITICAL ? Verdict::FAIL : Verdict::CRITICAL;
    return outcome;
}

Outcome OfDamageBar(const Outcome& told)
{
    constexpr int normal = Self::NormalDamage;
    const int most = GameVariables::Instance().GameplayVariables.QTE_DAMAGE_BAR_DAMAGE_PERCENT_PRIMARY;
    const bool isHit = told.result == Verdict::SUCCESS || told.result == Verdict::CRITICAL;
    if (!isHit) return {told.type, Verdict::FAIL, normal};
    return {told.type, told.result, std::clamp(told.count, normal, normal + std::max(most, 0))};
}

/// Shows the screens of a quick-time event to both players, though only the attacker has something to do.
void Open(const RunningQuickTimeEvent& running)
{
    const int since = running.sinceFrame - DeterminismMode::RoundBeganAt;
    if (IsPin(running.type)) LocalMpJumbotronSync::BeginPin(since, Self::IsOwn());
    UIManager::OnGameUITransitionEvent(UIManager::GameState::EVENT);
    if (Self::IsOwn() && !LocalMpLockstepSynthetic::IsArmed())
        QuickTimeEvents::OnQTEDisplayEvent(running.type, running.value, &QuickTimeEvents::OnQTEResult);
}

void Close()
{
    QuickTimeEvents::OnQTEAbortEvent();
    PinCalls::End(); // makes the arena's sound loud again for the pinned player, too
    if (UIManager::GetStateGame() == UIManager::GameState::EVENT && !LocalMpLockstepStream::RoundOver())
        UIManager::OnGameUITransitionEvent(UIManager::GameState::FIGHT);
}

}

void LocalMpLockstepQte::Register()
{
    for (const uint8_t kind : {EventPinVerdict, EventQteBreak, EventTapHit, EventTapEnd, EventDamageBarVerdict})
        LocalMpLockstepStream::RegisterEventHandler(kind, Apply);
    LocalMpLockstepStream::RegisterEventHandler(EventPinHeld, ApplyPinHeld);
}

void LocalMpLockstepQte::ResetForMatch()
{
    AppliedVerdicts().clear();
    shown = {};
}

bool LocalMpLockstepQte::IsOwn()
{
    const ControlsScript* attacker = QuickTimeEvents::_info.ControlScript.Get();
    const int own = LocalMpLockstepStream::IsRunning() ? LocalMpLockstepStream::LocalPlayer() : KRN::localPlayer;
    return attacker && attacker->playerNum == own;
}

void LocalMpLockstepQte::UpdateScreens()
{
    // keeps the menu of a pause that has begun at the same moment; without it, no player could end the pause
    if (UIManager::GetStateGame() == UIManager::GameState::PAUSE) return;
    const RunningQuickTimeEvent now = QuickTimeEvents::_running;
    if (std::exchange(shown, now) == now) return;
    now.type == Type::NULL_ ? Close() : Open(now);
}

void LocalMpLockstepQte::EndOverdue()
{
    const RunningQuickTimeEvent& running = QuickTimeEvents::_running;
    if (running.type == Type::DAMAGE_BAR && DeterminismMode::FixedFrame - running.sinceFrame >= LongestBar)
        QuickTimeEvents::ApplyQTEResult(Type::DAMAGE_BAR, Verdict::FAIL, NormalDamage);
}

bool LocalMpLockstepQte::SendIfVerdict(const Decision& decision)
{
    const bool isHeld = decision.Kind == static_cast<int>(Decisions::Kind::PinHeld);
    if (!isHeld && decision.Kind != static_cast<int>(Decisions::Kind::QuickTimeEvent)) return false;
    const uint8_t kind =
        isHeld ? EventPinHeld : KindOf(static_cast<Type>(decision.A), static_cast<Verdict>(decision.B));
    LocalMpLockstepStream::QueueLocalEvent(kind, decision.A, decision.B, decision.C);
    return true;
}

std::optional<Outcome> LocalMpLockstepQte::ResultOfVerdict(int player, const Outcome& told)
{
    const ControlsScript* attacker = QuickTimeEvents::_info.ControlScript.Get();
    if (!attacker || attacker->playerNum != player || QuickTimeEvents::_running.type != told.type) return std::nullopt;
    return IsPin(told.type) ? OfPin(told, player) : told.type == Type::DAMAGE_BAR ? OfDamageBar(told) : told;
}

void LocalMpLockstepQte::Apply(int player, const LocalMpLockstepEvent& event)
{
    const Outcome told{static_cast<Type>(event.A), static_cast<Verdict>(event.B), event.C};
    const auto outcome = KindOf(told.type, told.result) == event.Kind ? ResultOfVerdict(player, told) : std::nullopt;
    AppliedVerdicts()[{event.Frame, player}] = outcome.has_value();
    if (outcome) QuickTimeEvents::ApplyQTEResult(outcome->type, outcome->result, outcome->count);
}

void LocalMpLockstepQte::ApplyPinHeld(int player, const LocalMpLockstepEvent& event)
{
    if (const auto outcome =
            ResultOfVerdict(player, {static_cast<Type>(event.A), static_cast<Verdict>(event.B), event.C}))
        QuickTimeEvents::ApplyPinHeld(outcome->type, outcome->result, outcome->count);
}

std::string LocalMpLockstepQte::Describe()
{
    const auto counted = std::ranges::count(std::views::values(AppliedVerdicts()), true);
    return fmt::format("verdicts={} late={}", counted, std::ssize(AppliedVerdicts()) - counted);
}
