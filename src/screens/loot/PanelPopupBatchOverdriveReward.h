// The wrestlers out of several loot cases. Copies of those whom the player has leave again, and what they were worth
// comes in their place. All of it is his already when it opens.
#pragma once

#include "items/ItemInfo.h"
#include "screens/frame/LootBatchButtons.h"
#include "ui/framework/popups/PopUpBase.h"

#include <vector>

class Grid;
class Label;
class PanelMenuItemObject;

class PanelPopupBatchOverdriveReward : public PopUpBase
{
public:
    struct CharacterRewardEntry
    {
        ItemInfo Info;
        bool IsNew = false;
        int DuplicateCount = 0;
    };

    Ref<SceneObject> spriteBackground;
    Ref<Label> labelTitle, labelSummary, labelOverdriveRewards;
    Ref<Grid> gridCharacters, gridOverdriveRewards;
    Ref<SceneObject> objNoNewCharacter;  // where all were copies, and have left
    Ref<SceneObject> objOverdriveButton; // while copies are there
    Ref<SceneObject> objCloseLabel;      // as soon as a tap collects all
    Ref<LootBatchButtons> batchButtons;
    Ref<SceneObject> panelClaim; // above all, for those that fly

    /// Copies first, then new ones, the best before the others. Somebody may be both.
    static std::vector<CharacterRewardEntry> BuildCharacterEntries(const std::vector<ItemInfo>& characters);

    void Describe(Fields& f) override;
    void ShowPopup(const std::vector<ItemInfo>& characters, const LootBatch& batch);
    void OnButton_Overdrive();
    void OnButton_Close() override;
    void EscapeKeyHandler() override;

protected:
    void OnOpened() override;
    void OnUncovered() override;
    void DestroyPanel() override;

private:
    using Views = std::vector<Ref<PanelMenuItemObject>>;

    void ShowSummary();
    Routine DelayedLoadCharacterRow();
    Routine LetCopiesLeave();
    Routine AnimateDupesOutThenLoadOverdrive();
    void AddOverdriveReward(const ItemInfo& reward);
    void LetCollect();
    Routine DelayedClaimItems();

    LootBatch m_batch;
    std::vector<CharacterRewardEntry> _characterEntries;
    Views _characterItemObjects, _overdriveItemObjects;
    bool m_isConverted = false;
    bool _stateClaim = false;
};
