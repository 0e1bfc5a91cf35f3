// Offers a reward on the home screen for watching a video, once every few hours.
#pragma once

#include "engine/base/Event.h"
#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeWidgetAd : public PanelMenuHomeWidget
{
public:
    // the advert placement whose remote value says how many minutes lie between two videos
    static constexpr const char* placement = "HSAdsRwdCoolDownMins";
    static bool IsHomeScreenAdsAvailable();
    /// Raised when the player has received a reward for a video.
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;
};
