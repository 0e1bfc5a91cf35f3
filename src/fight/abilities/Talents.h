// What the players' talents do in a fight. Asked by the player whose talent it is, 1 or 2: where he isn't a person, or
// has none, the answers leave everything as it is.
#pragma once

#include "engine/base/Event.h"
#include "roster/kinds/eTalentNotification.h"
#include "roster/kinds/eTalentType.h"

class ControlsScript;

namespace Talents {

/// A person plays this side, whose talents count.
bool IsSeated(int player);
bool Owns(int player, eTalentType type);
/// The value with what the talent adds to it, or takes from it.
float Raised(int player, eTalentType type, float value);
float Lowered(int player, eTalentType type, float value);
/// How often it acts, in percent.
float Chance(int player, eTalentType type);
float Seconds(int player, eTalentType type);
/// Says so on the screen, if he has it, or to whoever shows the other player's.
void Notice(int player, eTalentType type, eTalentNotification notice);
[[clang::no_destroy]] inline constinit Event<int, eTalentNotification> OnNoticeOfOther;

/// The fighter gains energy for some seconds, if his player has that talent.
void GainEnergy(ControlsScript& fighter, eTalentType type, float seconds, eTalentNotification notice);

}
