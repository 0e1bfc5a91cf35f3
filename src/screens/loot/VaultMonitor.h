// The reel above the vault's door: what may be in a loot case runs past until it stops at what is in it.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"
#include "items/ItemInfo.h"

#include <vector>

class PanelMenuItemObject;
class SceneObject;

/// A way to come to rest.
struct VaultMonitorEndAnim
{
    int Count = 0;     // items that still go by
    float Time = 0.0f; // seconds
    Curve Way;         // from 0 to 1 over its time; above 1 it has gone too far, and turns back
};

class VaultMonitor : public Component
{
public:
    Ref<PanelMenuItemObject> item0, item1, item2; // of which one leaves while another one comes
    Ref<SceneObject> objHighlight;                // around the one in the middle, once it stands

    void LoadMonitor(const std::vector<ItemInfo>& order);
    void SpinScreen();
    /// Each time in another way. Returns how many seconds it takes.
    float StopScreen(const ItemInfo& reward);
    /// The screen spins, or runs out.
    bool SpinActive() const { return _spinActive; }

    void Describe(Fields& f) override;
    void OnFrame() override;

private:
    void Show();

    std::vector<ItemInfo> itemOrder;
    float m_place = 0.0f; // in the order: whole numbers have one in the middle
    float itemScrollSpeed = 0.0f;
    std::vector<int> m_shown; // by each of them
    bool _spinActive = false;
    bool _stopActive = false;
    const VaultMonitorEndAnim* m_end = nullptr;
    float m_stopFrom = 0.0f, m_stopAt = 0.0f, m_stopTime = 0.0f;
};
