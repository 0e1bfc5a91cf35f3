// A prize on the home screen for watching a video, every few hours.
#pragma once

#include "engine/base/Event.h"
#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeWidgetAd : public PanelMenuHomeWidget
{
public:
    static constexpr const char* placement = "HSAdsRwdCoolDownMins"; // what it is worth are the minutes between two
    static bool IsHomeScreenAdsAvailable();
    /// The player has had a prize for a video.
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;
};
