// Whether two devices can play a match in lockstep, and what the game provides for it.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Result.h"
#include "localmp/protocol/LobbyMessages.h"

#include <functional>

namespace LocalMpLockstepCapability {

/// Functions that the game provides. If one is missing or fails, the default beside it is used.
struct Providers
{
    std::function<bool()> Switch;                 // whether the game allows lockstep; default: false
    std::function<std::string()> MathFingerprint; // hash of this device's mathematics; default: empty
    std::function<std::string()> Tables;          // hash of the game's tables; default: empty
    std::function<int()> InputDelay;              // steps between a press and its effect; default: 3
    std::function<int()> MotionTablePlan;         // number of a MotionTablePlan; default: 0

    /// Returns the host's balancing numbers for a match. If this function is missing, no numbers are sent.
    std::function<std::string()> MatchTuning;
    /// Makes the joiner use the host's balancing numbers, or fails with the reason.
    std::function<Result<void>(std::string_view data)> ApplyMatchTuning;
    /// Puts the joiner's own balancing numbers back, because the match won't take place.
    std::function<void(const std::string& why)> AbandonMatchTuning;
};
inline auto& Game = *new Providers;

/// Whether both devices should compute the next match. Developers may choose that only the host does; both players have
/// to choose the same.
inline bool RollbackChosen = true;
bool SwitchOn();
int InputDelayFrames();
int MotionTablePlanCode();

/// Writes into the greeting what this device can do.
void FillHello(LocalMpProtocol::HelloPayload& hello);
/// Fails if the two versions of the game have different clips, moves or cards: the devices would compute different
/// fights.
Result<void> CompareContent(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote);
/// Whether two devices can play in lockstep; if not, the result has the reason. Different processors and builds are
/// accepted: whether both devices compute the same is checked during the match.
Result<void> Agree(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote);
/// Fails if this device plays in lockstep and the other one can't.
Result<void> Accept(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote);
inline constexpr const char* RollbackIncompatibleReason = "rollback_incompatible";

/// Whether the latest match is played in lockstep: "ON", or "OFF: " and the reason.
inline auto& LastDecision = *new std::string;
/// Raised when the two devices can't play in lockstep; passes the other player's name and the reason.
[[clang::no_destroy]] inline constinit Event<const std::string&, const std::string&> RollbackRefused;

}
