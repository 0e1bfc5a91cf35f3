// Shows what the player has received. The items pop up one after another; once the player has seen them, they fly to
// where they belong: money to the bar above, wrestlers to the squad, the rest to the loot. The player owns them already
// when the popup opens. Other rewards that came with them and wait to be shown follow.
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
class LiveFigure;
class PanelMenuItemObject;
class Sprite;
class StarBurst;
class Widget;

class PanelPopupItemReward : public PopUpBase
{
public:
    Ref<SceneObject> objBackground;     // fades out while the items fly to the bars
    Ref<LiveFigure> first, second;      // the player's best wrestlers, who cheer on both sides; there may be only one
    Ref<Widget> flare;                  // lights up behind each item as it lands
    Ref<StarBurst> vfxGifts;            // flies behind the items as they appear
    Ref<SceneObject> place, placeClose; // of the title and the items, and of the button below them
    Ref<SceneObject> widgetContent;
    Ref<Label> labelTitle, labelInfo;
    // the button that collects the items, shown as soon as it does so; so does a tap elsewhere
    Ref<Sprite> plateClose;
    Ref<Label> labelClose;
    Ref<Grid> gridItems;
    Ref<LootBatchButtons> batchButtons;
    Ref<SceneObject> panelClaim; // lies above everything else; holds the flying items

    void Describe(Fields& f) override;
    /// Opens the popup for these items. Equal ones are shown as one with a count. Items that are new to the player are
    /// explained, unless `use` says otherwise.
    void ShowPopup(const std::string& title, const std::string& info, const std::vector<ItemInfo>& items,
                   ItemName::Use use = ItemName::Use::WhileNew);
    /// Call this if the rewards came out of several loot cases: the popup then has buttons to open more.
    void SetBatch(const LootBatch& batch);
    /// Opens a popup for rewards that still wait to be shown, for example money that the player got instead of an item
    /// of no use, or for copies of wrestlers. False if nothing waits.
    static bool ShowWaitingRewards();
    /// Whether the rewards are so small, such as a little money or a first aid kit, that they need no page.
    static bool IsBannerEnough(const std::vector<ItemInfo>& rewards);
    /// Shows small rewards as a banner. If an earlier banner still waits, the rewards of both are added up. False if
    /// the rewards need a page of their own.
    static bool ShowAsBanner(const std::string& title, const std::vector<ItemInfo>& rewards);
    /// Shows small rewards as a banner, and others as a page.
    static void ShowRewards(const std::string& title, const std::vector<ItemInfo>& rewards);
    /// Returns the rewards of quests and collections (chains of tasks) that the player has got but hasn't been told
    /// yet, and counts them as told.
    static std::optional<RewardAnalyser::CachedReward> TakeUnshownRewards();
    /// Opens a popup for what TakeUnshownRewards returns. False if there is nothing, or so little that a banner is
    /// enough. If the popup can't open now, the earnings wait for the next call. The page of a new level shows the
    /// earnings as well, so that no other popup is needed before it.
    static bool ShowEarned();
    /// Lets all items fly to the bars. Called by a tap anywhere.
    void OnButton_Close() override;
    void EscapeKeyHandler() override;

protected:
    /// Celebrates before the items appear, if there is something to celebrate. A tap skips to the end.
    virtual Routine Celebrate() { co_return; }
    virtual void FinishCelebration() {}
    /// Returns the items in their usual order, equal ones as one with a count.
    static std::vector<ItemInfo> Merged(const std::vector<ItemInfo>& items);
    /// Shows these items in this order.
    void Fill(const std::string& title, const std::string& info, std::vector<ItemInfo> items, ItemName::Use use);
    using Tiles = std::vector<Ref<PanelMenuItemObject>>;
    /// The most items that a page shows.
    virtual size_t MostItems() const { return 12; }
    /// Makes the tiles for a page of items, at their places.
    virtual Tiles MakeTiles(size_t count);
    /// Adapts the popup to a page of items, once they are placed.
    virtual void FitPage() {}
    /// Whether the items should be read: a tap that comes too early then shows all of them instead of collecting them.
    virtual bool IsToBeRead() const { return m_batch.has_value(); }
    // whether a celebration comes before the items and hasn't ended yet; set by subclasses that have one
    bool stateAnim = false;

    /// Whether all items have appeared.
    bool IsLoaded() const { return m_isLoaded; }
    /// Shows all items at once.
    void ForceLoadItems();
    void OnOpened() override;
    void OnUncovered() override;
    void DestroyPanel() override;

private:
    void ShowCheering();
    Routine DelayedCelebrate();
    void LoadPage();
    void FitItems(size_t count);
    Routine DelayedLoadItems();
    Routine DelayedClaimItems();
    /// Shows the next page of items, or ends after the last one.
    void ShowNextPage();
    /// Lets the bar above count up all rewards, however many of them the player has seen.
    void CountUpAllRewards();

    std::optional<LootBatch> m_batch;
    ItemName::Use m_use = ItemName::Use::WhileNew;
    std::vector<ItemInfo> m_waiting; // items that will be shown on the next pages
    Tiles m_views;
    bool m_isLoaded = false;
    bool m_isClaiming = false;
    bool m_hasCaughtUp = false;
};
