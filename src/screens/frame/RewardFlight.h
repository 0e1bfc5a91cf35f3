// Rewards fly to where they belong: money to the bar above, wrestlers to the squad, the rest to the loot. Each is
// counted there when it arrives.
//
//     PanelMenuPlayer::OnToggleTallyEvent(false); // the bar waits for them
//     RewardFlight::Begin(*tile, *panelClaim);
#pragma once

class PanelMenuItemObject;
class SceneObject;

namespace RewardFlight {

constexpr float seconds = 0.3f;

/// Lets the tile fly. False if the item has no destination; the tile then stays. `above` lies over everything that the
/// tile crosses.
bool Begin(PanelMenuItemObject& view, SceneObject& above);
/// Lets a copy of the tile fly, while the tile itself stays. `above` lies over everything that the copy crosses.
void BeginCopy(const PanelMenuItemObject& view, SceneObject& above);

}
