// Whether two devices can play a match in lockstep, and what the game provides for it.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Result.h"
#include "localmp/protocol/LobbyMessages.h"

#include <functional>

namespace LocalMpLockstepCapability {

/// Set by the game. A provider that is missing or fails is replaced by the default beside it.
struct Providers
{
    std::function<bool()> Switch;                 // default: false
    std::function<std::string()> MathFingerprint; // default: empty
    std::function<std::string()> Tables;          // default: empty
    std::function<int()> InputDelay;              // default: 3 steps
    std::function<int()> MotionTablePlan;         // default: 0

    /// Returns the host's balancing numbers for a match. Without it, none are sent.
    std::function<std::string()> MatchTuning;
    /// Makes the joiner use the host's numbers, or fails with the reason.
    std::function<Result<void>(std::string_view data)> ApplyMatchTuning;
    /// Called when the match for which the numbers were applied won't take place.
    std::function<void(const std::string& why)> AbandonMatchTuning;
};
inline auto& Game = *new Providers;

/// Whether both devices should compute the next match. Developers may choose that only the host does. Both players have
/// to choose the same.
inline bool RollbackChosen = true;
bool SwitchOn();
int InputDelayFrames();
int MotionTablePlanCode();

/// Writes into the greeting what this device can do.
void Introduce(LocalMpProtocol::HelloPayload& hello);
/// Fails if the two versions of the game have different clips, moves or cards: the devices would compute different
/// fights.
Result<void> CompareContent(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote);
/// Whether two devices can play in lockstep; if not, the result has the reason. Different processors and builds are
/// accepted: whether both devices compute the same is checked during the match.
Result<void> Agree(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote);
/// If this device plays in lockstep, fails if the other one can't.
Result<void> Accept(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote);
inline constexpr const char* RollbackIncompatibleReason = "rollback_incompatible";

/// The result of the latest decision: "ON", or "OFF: " and the reason.
inline auto& LastDecision = *new std::string;
/// Raised with the other player's name, and the reason for the refusal.
[[clang::no_destroy]] inline constinit Event<const std::string&, const std::string&> RollbackRefused;

}
