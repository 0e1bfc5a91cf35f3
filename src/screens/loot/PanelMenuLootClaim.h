// Before the vault: the cases that can be opened now, in a column at the left. A tap opens one, and so does whoever
// drags it into the vault; a button opens as many as the game opens in a row, another one all of them, batch after
// batch.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"
#include "player/inventory/LootCases.h"

#include <vector>

class Grid;
class Label;
class PanelMenuLootSelectObject;
class ScrollView;
enum class eGachaTabType : int;

class PanelMenuLootClaim : public Component
{
public:
    Ref<SceneObject> panelColumn; // with the cases
    Ref<ScrollView> scrollClaim;
    Ref<Grid> listGachaClaim, gridButtons;
    Ref<SceneObject> buttonOpen, buttonGachaClaimAll, buttonGachaAutoOpen;
    Ref<Label> labelGachaClaimAll;

    /// Shows the cases of one kind; of every kind for MAX. False where nothing is left.
    bool LoadGachaLoot(eGachaTabType tab, GachaType gacha);
    /// As soon as the vault is there.
    void OpenSoon(GachaType gacha);
    void LootOpenToggle(bool isOpening);
    bool IsAutoOpening() const;
    void CancelAutoOpen();
    /// To what he asked for while he looked at the last ones.
    void GoOn();

    void OnButton_Open();
    /// Some could be drawn again if they opened one by one: then he is asked first.
    void OnButton_GachaClaimAll();
    void OnButton_GachaAutoOpen();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    /// At most so many.
    std::vector<GachaType> NextOnes(int most = 100'000) const;
    void WithWarning(std::vector<GachaType> cases, std::function<void(const std::vector<GachaType>&)> open);
    Routine DelayedOpen(GachaType gacha);

    eGachaTabType gachaTab{};
    std::vector<LootSelectData> lootList;
    std::vector<PanelMenuLootSelectObject*> lootObjects;
    void (PanelMenuLootClaim::*m_next)() = nullptr;
    Connections m_listening;
};
