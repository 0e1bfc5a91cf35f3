// The player's place in the game in the format of reports: "SEO1_EP2_NODE3|HARD|FIGHT_REWARD|FIGHT_1v1". Each text has
// a short form: "SEO1_EP2_NODE3_HARD".
#pragma once

#include "fight/flow/ModeProgression.h"

#include <optional>

class EpisodeNode;
enum class eVersusMode : int;

namespace QVA {

enum class Form : int
{
    Full,
    Short
};
/// A place in the game; absent: the player's current one.
using Where = std::optional<ModeProgression::Place>;

/// The season and episode that the player has chosen, in the main story or in the tour that the player is on.
std::string GetStoryModeStatus(Form form, const Where& where = {});
// The functions below describe the player's place in an event or campaign; empty if the player isn't in one.
std::string GetPvEEventModeStatus(Form form, const Where& where = {});
std::string GetCampaignModeStatus(const Where& where = {});
std::string GetAllianceEventModeStatus(const Where& where = {});
/// The player's place in versus. Empty for the cage, and for three against three.
std::string GetPVPModeStatus(Form form, eVersusMode mode);
/// The player's road to glory: its difficulty and its wrestler. `triggerFighEnd` adds the move that must end the fight,
/// if there is one.
std::string GetRTGEventParamer(bool triggerFighEnd);
/// The place in the current mode; "NONE" before the player has chosen one. For the story and events the name comes
/// first.
std::string GetCurrentModeStatus(Form form, bool withName);
/// The kind of the node and of its fights.
std::string GetNodeDetails(const EpisodeNode& node);

/// Counts versus matches since the game has started.
struct VersusFights
{
    int single = 0, tag = 0, rivals = 0;
};
inline VersusFights versusFights;

}
