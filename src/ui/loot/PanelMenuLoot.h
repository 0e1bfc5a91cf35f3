// The vault: the player's loot cases, and everything that he owns besides wrestlers.
#pragma once

#include "items/ItemInfo.h"
#include "ui/framework/PanelBase.h"

#include <vector>

class Grid;
class ScrollView;

enum class eLootState : int
{
    NONE = -1,
    GACHA,
    COLLECTIONS,
    GACHA_SHARDS,
    INVENTORY,
    STASH
};
const EnumTable& NamesOf(eLootState);

// At rest: the stage on which cases open, collections and the stash.
class PanelMenuLoot : public PanelBase
{
public:
    Ref<ScrollView> scrollGacha, scrollItems;
    Ref<Grid> gridGacha, gridItems;
    Ref<SceneObject> panelGacha, panelItems, labelEmpty;
    Ref<SceneObject> buttonOpenAll; // with several to open

    void Describe(Fields& f) override;
    void OnButton_OpenAll();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void RegisterListeners() override;

private:
    void ChangeState(eLootState newState);
    void Refresh();
    void LoadGacha();
    void LoadItems();

    eLootState m_state = eLootState::GACHA;
};
