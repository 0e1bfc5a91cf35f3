// The effects of the players' talents in a fight, by the player (1 or 2) who has the talent. If the computer plays that
// side, or the player lacks the talent, the functions return values unchanged.
#pragma once

#include "engine/base/Event.h"
#include "roster/kinds/eTalentNotification.h"
#include "roster/kinds/eTalentType.h"

class ControlsScript;

namespace Talents {

/// Whether a person plays this side, so that talents count.
bool IsSeated(int player);
bool Owns(int player, eTalentType type);
/// Returns the value after the player's talent has added to it, or taken from it.
float RaisedBy(int player, eTalentType type, float value);
float LoweredBy(int player, eTalentType type, float value);
/// How likely the talent is to act, in percent.
float Chance(int player, eTalentType type);
float Seconds(int player, eTalentType type);
/// Shows a notice on the screen if this device's player has the talent; otherwise raises OnNoticeOfOther.
void ShowNotice(int player, eTalentType type, eTalentNotification notice);
[[clang::no_destroy]] inline constinit Event<int, eTalentNotification> OnNoticeOfOther;

/// The fighter gains energy for some seconds if the player has that talent.
void GainEnergy(ControlsScript& fighter, eTalentType type, float seconds, eTalentNotification notice);

}
