// Help from outside the ring. What both sides do fills the bars of members who have a card; a full one can be used. The
// computer uses its own by itself.
#pragma once

#include "engine/base/Event.h"

class AADetails;
struct AssistAbility;
enum class eAbilityTriggerType : int;

namespace AssistAbilityManager {

// For the HUD.
[[clang::no_destroy]] inline constinit Event<> OnAAReady; // a fight begins in which somebody of the player's team can help
[[clang::no_destroy]] inline constinit Event<const AADetails&, const AssistAbility&> OnAATriggered;
[[clang::no_destroy]] inline constinit Event<const AADetails&, const AssistAbility&> OnAAEnded;
[[clang::no_destroy]] inline constinit Event<const AADetails&> OnAABarUnitsChanged;

/// Once both teams stand. Only who has a partner can help one.
void Setup();
/// A fighter of that side has done something.
void OnAction(eAbilityTriggerType action, int player);
/// All that the card does. False while its bar isn't full, and for whom is beaten.
bool ActivateAA(AADetails& details);
/// By the member's place in his team.
bool ActivateAA(int atIndex, bool bPlayer);
/// The first of the team who could help now; null without one.
AADetails* FirstReady(bool isPlayer);
/// A fixed step of the fight.
void Step();

}
