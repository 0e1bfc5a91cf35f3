// Rewards fly to where they live: money to the bar above, wrestlers to the squad, the rest to the loot. What arrives is
// counted there.
//
//     PanelMenuPlayer::OnToggleTallyEvent(false); // the bar waits for them
//     RewardFlight::Begin(*tile, *panelClaim);
#pragma once

class PanelMenuItemObject;
class SceneObject;

namespace RewardFlight {

constexpr float seconds = 0.3f;

/// False where the item has nowhere to go; it stays then. The other object lies above all that it flies over.
bool Begin(PanelMenuItemObject& view, SceneObject& above);
/// A copy of it flies, and the tile stays.
void BeginCopy(const PanelMenuItemObject& view, SceneObject& above);

}
