// The vault: the player's loot cases, everything that he owns besides wrestlers, and what he had no room for.
#pragma once

#include "engine/base/NamedEnum.h"

#include "items/ItemInfo.h"
#include "ui/framework/PanelBase.h"

#include <vector>

class Grid;
class Label;
class ScrollView;

NAMED_ENUM(eLootState, NONE = -1, GACHA, COLLECTIONS, GACHA_SHARDS, INVENTORY, STASH)

// At rest: the stage on which cases open, and collections.
class PanelMenuLoot : public PanelBase
{
public:
    Ref<ScrollView> scrollGacha, scrollItems;
    Ref<Grid> gridGacha, gridItems;
    Ref<SceneObject> panelGacha, panelItems;
    Ref<Label> labelEmpty;
    Ref<SceneObject> buttonOpenAll;  // with several to open
    Ref<SceneObject> buttonClaimAll; // with room for some of the stash

    /// Opens the vault at one of its tabs; with NONE, where the player was.
    static void ShowLoot(eLootState newState);

    void Describe(Fields& f) override;
    void OnButton_OpenAll();
    void OnButton_ClaimAll();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void RegisterListeners() override;

private:
    void ChangeState(eLootState newState);
    void Refresh();
    void LoadGacha();
    void LoadItems();
    void LoadStash();
    void ShowTabs();

    eLootState m_state = eLootState::GACHA;
};
