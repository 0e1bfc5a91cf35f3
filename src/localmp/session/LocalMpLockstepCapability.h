// Whether two devices can play a match in lockstep, and what the game brings to one.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Result.h"
#include "localmp/protocol/LobbyMessages.h"

#include <functional>

namespace LocalMpLockstepCapability {

/// Set by the game. What is missing counts as the default beside it, and so does what fails.
struct Providers
{
    std::function<bool()> Switch;                 // false
    std::function<std::string()> MathFingerprint; // none
    std::function<std::string()> Tables;          // none
    std::function<int()> InputDelay;              // 3 steps
    std::function<int()> MotionTablePlan;         // 0

    /// The host's numbers for a match; nothing to send without it.
    std::function<std::string()> MatchTuning;
    /// The joiner takes them over, or says why he can't.
    std::function<Result<void>(std::string_view data)> ApplyMatchTuning;
    /// The match that they were for won't be.
    std::function<void(const std::string& why)> AbandonMatchTuning;
};
inline auto& Game = *new Providers;

/// Developers may let the host alone compute the next match. Both players have to choose the same.
inline bool RollbackChosen = true;
bool SwitchOn();
int InputDelayFrames();
int MotionTablePlanCode();

/// Says in a greeting what this device can do.
void Introduce(LocalMpProtocol::HelloPayload& hello);
/// Fails where their versions of the game have other clips, moves or cards: such fights would part at once.
Result<void> CompareContent(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote);
/// Fails with the reason. It holds on different processors and builds: how both compute is checked in the match.
Result<void> Agree(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote);
/// A device that plays in lockstep refuses whoever can't.
Result<void> Accept(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote);
inline constexpr const char* RollbackIncompatibleReason = "rollback_incompatible";

/// How the latest match was decided: "ON", or "OFF: " and why.
inline auto& LastDecision = *new std::string;
/// The other one's name, and why he was refused.
[[clang::no_destroy]] inline constinit Event<const std::string&, const std::string&> RollbackRefused;

}
