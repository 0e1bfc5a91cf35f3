// The reel above the vault's door: the possible contents of a loot case run past, until it stops at the real one.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"
#include "items/ItemInfo.h"

#include <vector>

class PanelMenuItemObject;
class SceneObject;

/// A way in which the reel comes to rest.
struct VaultMonitorEndAnim
{
    int Count = 0;     // how many items still pass before the reel stops
    float Time = 0.0f; // seconds until the reel stops
    Curve Way;         // the part of the way (0 to 1) over time; above 1, the reel has gone too far and comes back
};

class VaultMonitor : public Component
{
public:
    Ref<PanelMenuItemObject> item0, item1, item2; // three tiles for a visible item and its neighbours
    Ref<SceneObject> objHighlight;                // the frame around the middle item, shown when the reel stands

    void LoadMonitor(const std::vector<ItemInfo>& order);
    void SpinScreen();
    /// Stops the reel in one of several ways. Returns how many seconds that takes.
    float StopScreen(const ItemInfo& reward);
    /// Whether the reel is still moving, at full speed or while it comes to rest.
    bool SpinActive() const { return _spinActive; }
    /// How many items have passed the middle.
    int PassedItems() const { return static_cast<int>(m_place); }

    void Describe(Fields& f) override;
    void OnFrame() override;

private:
    void Show();

    std::vector<ItemInfo> itemOrder;
    float m_place = 0.0f; // the position in itemOrder; at whole numbers an item is in the middle
    float itemScrollSpeed = 0.0f;
    std::vector<int> m_shown; // for each tile, the index in itemOrder of the item that it shows
    bool _spinActive = false;
    bool _stopActive = false;
    const VaultMonitorEndAnim* m_end = nullptr;
    float m_stopFrom = 0.0f, m_stopAt = 0.0f, m_stopTime = 0.0f;
};
