// What waits for the player behind the buttons of the bar below the menus.
#pragma once

enum class NavigationState : int;

namespace NavigationBadges {

/// How much of it there is; -1 for one thing that he must do himself.
int Of(NavigationState place);
/// What the button shows of it: a number to collect, or a dot until he has looked, which he does while he is there.
int Shown(NavigationState place, bool isThere);
/// A dot for so many things that he should have a look at. Whoever is still in his first season has enough to look at:
/// he sees only what he can collect.
int Dot(int count);
/// Events of his alliance that he could enter, and hasn't.
bool HasAllianceEvents();

/// The player has never been in one of the place's corners.
bool IsNew(NavigationState place);

/// The level from which on he can do something there.
int UnlockLevelOf(NavigationState place);
bool IsLocked(NavigationState place);

}
