// What the player has received. The items pop up one after another; when he has seen them, they fly to where they live:
// money to the bar above, wrestlers to the squad, the rest to the loot. They are his already when it opens. Whatever
// else came with them and waits to be shown follows.
//
//     PanelMenuPlayer::OnToggleTallyEvent(false); // the bar counts when they arrive
//     Give(rewards);
//     Popups::Open<PanelPopupItemReward>(Texts::Get("k_REWARDS"), "", rewards);
#pragma once

#include "items/ItemInfo.h"
#include "player/rewards/RewardAnalyser.h"
#include "screens/frame/LootBatchButtons.h"
#include "ui/framework/popups/PopUpBase.h"
#include "ui/shared/ItemName.h"

#include <optional>
#include <vector>

class Grid;
class Label;
class PanelMenuItemObject;

class PanelPopupItemReward : public PopUpBase
{
public:
    Ref<SceneObject> objBackground; // gives way to the bars when the items fly there
    Ref<SceneObject> widgetContent;
    Ref<Label> labelTitle, labelInfo;
    Ref<SceneObject> labelClose; // shows as soon as a tap collects them
    Ref<Grid> gridItems;
    Ref<LootBatchButtons> batchButtons;
    Ref<SceneObject> panelClaim; // above all, for those that fly

    void Describe(Fields& f) override;
    /// Equal ones count together. What is new to him is explained, unless he is about to see it.
    void ShowPopup(const std::string& title, const std::string& info, const std::vector<ItemInfo>& items,
                   ItemName::Use use = ItemName::Use::WhileNew);
    /// The rewards came out of several loot cases.
    void SetBatch(const LootBatch& batch);
    /// Opens one for what came in place of something that he can't have, or for copies of wrestlers; false where
    /// nothing waits.
    static bool ShowWhatWaits();
    /// All that quests and collections have paid the player on the way, from now on told: it no longer waits.
    static std::optional<RewardAnalyser::CachedReward> TakeEarned();
    /// Opens one for that; false where there is none, or none that needs a page: a banner tells of small change. Where
    /// it has to give way, it waits for the next time. The page of a new level has all of it, too: whoever opens that
    /// next needs no other one.
    static bool ShowEarned();
    /// A tap anywhere: lets all fly.
    void OnButton_Close() override;
    void EscapeKeyHandler() override;

protected:
    /// What the player sees before the items, where there is anything to celebrate. A tap takes it to its end.
    virtual Routine Celebrate() { co_return; }
    virtual void FinishCelebration() {}
    /// Each page of items, once they stand.
    virtual void FitPage() {}
    /// Whoever presses too early sees all of it first.
    virtual bool IsToBeRead() const { return m_batch.has_value(); }
    bool stateAnim = false; // that is to come, or runs: subclasses that have it begin with true

    /// All have popped up.
    bool IsLoaded() const { return m_isLoaded; }
    /// At once.
    void ForceLoadItems();
    void OnOpened() override;
    void OnUncovered() override;
    void DestroyPanel() override;

private:
    Routine DelayedCelebrate();
    void LoadPage();
    Routine DelayedLoadItems();
    Routine DelayedClaimItems();
    /// To the next page, or to the end.
    void GoOn();
    /// Whatever the player has seen of it, the bar above catches up.
    void CatchUp();

    std::optional<LootBatch> m_batch;
    ItemName::Use m_use = ItemName::Use::WhileNew;
    std::vector<ItemInfo> m_waiting; // for the next page
    std::vector<Ref<PanelMenuItemObject>> m_views;
    bool m_isLoaded = false;
    bool m_isClaiming = false;
    bool m_hasCaughtUp = false;
};
