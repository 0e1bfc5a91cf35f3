/*
 * Puts a video offer on the home screen while a video can be watched. The player must exist, the
 * wait since the last video must be over and a video must be available. Selecting the offer opens
 * the popup with the prizes, which relies on the same check.
 */
#include "screens/adverts/PanelMenuHomeWidgetAd.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "items/kinds/GachaType.h"
#include "player/PlayerData.h"
#include "player/ads/AdMonetizationVariables.h"
#include "player/ads/QVAdSupportManager.h"
#include "screens/adverts/PanelPopupHomeScreenAds.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuHomeWidgetAd);

bool PanelMenuHomeWidgetAd::IsHomeScreenAdsAvailable()
{
    constexpr float minute = 60.0f;
    const float minutes = AdMonetizationVariables::GetAdMonetizationItem(placement);
    // A remote value of zero or less turns the offer off; it doesn't mean videos without a pause.
    if (minutes <= 0.0f || !PlayerData::Exists()) return false;
    PlayerData& player = PlayerData::Current();
    // Written on each check, so the player's data follows the remote value: 240 minutes become
    // 14400 seconds.
    player.AdCoolDownTimeInSec = static_cast<int64_t>(minutes * minute);
    return player.UpdateAdsTime() < 1 && QVAdSupportManager::IsVideoAvailable(placement);
}

std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeWidgetAd::Entries()
{
    if (!IsHomeScreenAdsAvailable()) return {};
    return {{.title = Texts::Get("k_HOME_WIDGET_VIDEO"),
             .item = {eItemCategory::GACHA, static_cast<int>(GachaType::MAIN_EVENT), 0, 0, 0},
             .info = Texts::Get("k_WATCH"),
             .isReady = true}};
}

void PanelMenuHomeWidgetAd::OnButton_Select() { Popups::Open<PanelPopupHomeScreenAds>(); }
