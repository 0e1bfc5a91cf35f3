/*
 * Shows what a video on the home screen may bring and plays one if the wait is over. ShowPopup
 * fills the row of prizes, then ValidatePopup decides which control is visible and does so again
 * when the countdown ends. A video watched to its end starts the next wait, draws the rewards,
 * gives them and raises OnChanged; a skipped one is only reported.
 */
#include "screens/adverts/PanelPopupHomeScreenAds.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/ads/QVAdSupportManager.h"
#include "screens/adverts/PanelMenuHomeWidgetAd.h"
#include "screens/adverts/VideoRewards.h"
#include "services/analytics/Reports.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupHomeScreenAds);

void PanelPopupHomeScreenAds::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, tableCriteria, watchAdButton, noAdAvailable, labelNext, &PanelPopupHomeScreenAds::OnButton_Watch);
}

/// Returns the possible prizes with their probabilities.
static std::vector<RewardItem> Prizes()
{
    std::vector<RewardItem> prizes;
    for (const HomeAdsRewardPool& pool : ItemTables::Current().m_HomeScreenAdsRewards) {
        float all = 0.0f;
        for (const RewardItem& item : pool.m_RewardItemList) all += item.m_probability;
        // Each item is copied, because its probability is rewritten below and the shared tables
        // must keep theirs.
        for (RewardItem item : pool.m_RewardItemList) {
            // Splits the pool's probability by the items' weights: a pool of 40 with weights 1 and
            // 3 gives chances of 10 and 30. If the weights add up to 0, the divisor 1 prevents a
            // division by zero.
            item.m_probability *= static_cast<float>(pool.probability) / (all > 0.0f ? all : 1.0f);
            prizes.push_back(std::move(item));
        }
    }
    return prizes;
}

void PanelPopupHomeScreenAds::ShowPopup()
{
    constexpr float room = 1060.0f;
    const std::vector<RewardItem> prizes = Prizes();
    const auto tiles = Rows::MakeRows<PanelMenuItemObject>(
        *tableCriteria, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", prizes.size());
    for (size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->InitItem(false);
        tiles[i]->EnableItem(ItemInfo(prizes[i]), false);
        tiles[i]->ShowChance(prizes[i].m_probability);
    }
    Rows::ShrinkLine(*tableCriteria, prizes.size(), room);
    tableCriteria->Reposition();
    ValidatePopup();
}

void PanelPopupHomeScreenAds::ValidatePopup()
{
    PlayerData& player = PlayerData::Current();
    const int64_t wait = player.UpdateAdsTime();
    const bool isReady = PanelMenuHomeWidgetAd::IsHomeScreenAdsAvailable();
    // Of the three controls one is visible at a time. Without a video to play, a wait of 90
    // seconds shows the countdown, and a wait of 0 shows the notice that there is no advert.
    watchAdButton->SetActive(isReady);
    noAdAvailable->Object().SetActive(!isReady && wait < 1);
    labelNext->Object().SetActive(!isReady && wait > 0);
    // The end of the countdown runs the same choice again, so the button can appear while the
    // popup stays open.
    if (wait > 0) labelNext->Show(player.AdCoolDownTimeStamp, [this] { ValidatePopup(); });
}

void PanelPopupHomeScreenAds::OnButton_Close()
{
    Reports::Record("OnWatch_Home_Ad",
                    {{"action", "Close"}, {"isThere", PanelMenuHomeWidgetAd::IsHomeScreenAdsAvailable()}});
    PopUpBase::OnButton_Close();
}

/// Plays the video. The popup closes first, since the prize is shown over the home screen.
void PanelPopupHomeScreenAds::OnButton_Watch()
{
    ClosePopup(true);
    // The callback captures nothing of the popup, which is already closing and may be gone when
    // the video ends.
    QVAdSupportManager::ShowVideoRewardAd(PanelMenuHomeWidgetAd::placement, [](bool isEarned) {
        Reports::Record("OnWatch_Home_Ad", {{"action", isEarned ? "Watch" : "Skip"}, {"isThere", true}});
        // A skipped video starts no new wait.
        if (!isEarned) return;
        PlayerData::Current().SetAdCoolDownTimeStamp();
        const std::vector<RewardItem> prizes = ItemTables::Current().FetchAdsRewards();
        VideoRewards::Give(prizes);
        Reports::Record("Claim_Home_Ad_Rewards", {{"rewards", prizes}});
        // Raised last, so that listeners find the new wait and the rewards in place.
        PanelMenuHomeWidgetAd::OnChanged();
    });
}
