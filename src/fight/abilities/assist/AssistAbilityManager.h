// Help from outside the ring. The actions of both sides fill the bars of members who have an assist card; a card with a
// full bar can be used. The computer uses its cards by itself.
#pragma once

#include "engine/base/Event.h"

class AADetails;
struct AssistAbility;
enum class eAbilityTriggerType : int;

namespace AssistAbilityManager {

// Events for the HUD. OnAAReady: a fight begins in which a member of the player's team can help.
[[clang::no_destroy]] inline constinit Event<> OnAAReady;
[[clang::no_destroy]] inline constinit Event<const AADetails&, const AssistAbility&> OnAATriggered;
[[clang::no_destroy]] inline constinit Event<const AADetails&, const AssistAbility&> OnAAEnded;
[[clang::no_destroy]] inline constinit Event<const AADetails&> OnAABarUnitsChanged;

/// Gives the members of both teams their assist cards, with which they help the fighter in the ring. Called once both
/// teams exist. A fighter who fights alone has none.
void Setup();
/// Reports an action of a fighter of that side.
void OnAction(eAbilityTriggerType action, int player);
/// Applies all effects of the card. False if its bar isn't full, or if the member is beaten.
bool ActivateAA(AADetails& details);
/// Uses the card of the team's member at this index.
bool ActivateAA(int atIndex, bool bPlayer);
/// Returns the first member of the team who could help now; null if there is none.
AADetails* FirstReady(bool isPlayer);
/// Updates the assist cards in a fixed step of the fight.
void Step();

}
