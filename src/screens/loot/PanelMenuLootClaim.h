// The column beside the vault, with the cases that can be opened now. A tap opens one, as does dragging it into the
// vault. One button opens a batch, another opens all cases batch after batch.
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
    Ref<SceneObject> panelColumn; // the column of cases
    Ref<ScrollView> scrollClaim;
    Ref<Grid> listGachaClaim, gridButtons;
    Ref<SceneObject> buttonOpen, buttonGachaClaimAll, buttonGachaAutoOpen;
    Ref<Label> labelGachaClaimAll;

    /// Shows the cases of one type; MAX: all cases of the tab. False if there are none.
    bool LoadGachaLoot(eGachaTabType tab, GachaType gacha);
    /// Opens a case as soon as the vault is ready.
    void OpenSoon(GachaType gacha);
    void LootOpenToggle(bool isOpening);
    bool IsAutoOpening() const;
    void CancelAutoOpen();
    /// Opens more cases if the player has asked for this while still looking at the last loot.
    void OpenMoreCases();

    void OnButton_Open();
    /// Opens the next batch of cases. Asks first if some of them would let the player draw again when opened one by
    /// one.
    void OnButton_GachaClaimAll();
    void OnButton_GachaAutoOpen();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    /// Returns the cases to open next, at most `most`.
    std::vector<GachaType> CasesToOpenNext(int most = 100'000) const;
    void WithWarning(std::vector<GachaType> cases, std::function<void(const std::vector<GachaType>&)> open);
    Routine DelayedOpen(GachaType gacha);

    eGachaTabType gachaTab{};
    std::vector<LootSelectData> lootList;
    std::vector<PanelMenuLootSelectObject*> lootObjects;
    void (PanelMenuLootClaim::*m_next)() = nullptr;
    Connections m_listening;
};
