// What waits for the player behind the buttons of the bar below the menus.
#pragma once

enum class NavigationState : int;
enum class eGameMode : int;

namespace NavigationBadges {

/// Returns how many things wait for the player at a place in the menus; -1 if something waits that isn't counted.
int CountFor(NavigationState place);
/// Returns the number for the badge: how much there is to collect, or -1 (a dot) if there is something that the player
/// hasn't looked at. `isThere`: the player is looking now.
int Shown(NavigationState place, bool isThere);
/// Returns -1 (a dot) if there are things to look at, else 0. Newcomers get no dots: they see only what they can
/// collect.
int Dot(int count);
/// Whether the player's alliance has events that the player could enter and hasn't.
bool HasAllianceEvents();

/// Whether the place is marked as new: the squad until the player has looked at the managers, and alliances until the
/// player joins one.
bool IsNew(NavigationState place);

/// The lowest level at which the player can do something at the place.
int UnlockLevelOf(NavigationState place);
/// The level that opens the mode; 1 if it is open from the beginning.
int UnlockLevelOf(eGameMode mode);
bool IsLocked(NavigationState place);

}
