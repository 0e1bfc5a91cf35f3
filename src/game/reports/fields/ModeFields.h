// Where in the game the player is, as reports write it: "SEO1_EP2_NODE3|HARD|FIGHT_REWARD|FIGHT_1v1". Every text has a
// short form: "SEO1_EP2_NODE3_HARD".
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
/// Absent: where he stands now.
using Where = std::optional<ModeProgression::Place>;

/// Of the story that he has chosen, or of that tour.
std::string GetStoryModeStatus(Form form, const Where& where = {});
// Those are empty while he is in no such event.
std::string GetPvEEventModeStatus(Form form, const Where& where = {});
std::string GetCampaignModeStatus(const Where& where = {});
std::string GetAllianceEventModeStatus(const Where& where = {});
/// Empty for the cage and three against three.
std::string GetPVPModeStatus(Form form, eVersusMode mode);
/// With what must end the fight, where that is wanted.
std::string GetRTGEventParamer(bool triggerFighEnd);
/// Of the mode that he is in, whichever it is: "NONE" before he has chosen one. Story and events say their names first.
std::string GetCurrentModeStatus(Form form, bool withName);
/// Of what kind a node is, and its fights.
std::string GetNodeDetails(const EpisodeNode& node);

/// Versus matches since the game has started.
struct VersusFights
{
    int single = 0, tag = 0, rivals = 0;
};
inline VersusFights versusFights;

}
