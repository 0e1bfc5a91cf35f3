// Shows the wrestlers from several loot cases. Copies of wrestlers whom the player has are replaced by their rewards.
// The player already has everything when the popup opens.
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
    Ref<SceneObject> objNoNewCharacter;  // shown after all wrestlers were copies and have been replaced
    Ref<SceneObject> objOverdriveButton; // shown while there are copies
    Ref<SceneObject> objCloseLabel;      // shown as soon as a tap collects everything
    Ref<LootBatchButtons> batchButtons;
    Ref<SceneObject> panelClaim; // lies above everything else; holds the flying items

    /// Returns the copies, then the new wrestlers, both with the best ones first. If several copies of a new wrestler
    /// came at once, the wrestler is among both.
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
    void FillPage();
    Routine DelayedLoadCharacterRow();
    Routine RemoveCopiesLater();
    Routine AnimateDupesOutThenLoadOverdrive();
    void AddOverdriveReward(const ItemInfo& reward);
    void ShowCollectButton();
    Routine DelayedClaimItems();

    LootBatch m_batch;
    std::vector<CharacterRewardEntry> _characterEntries;
    Views _characterItemObjects, _overdriveItemObjects;
    bool m_isConverted = false;
    bool _stateClaim = false;
};
