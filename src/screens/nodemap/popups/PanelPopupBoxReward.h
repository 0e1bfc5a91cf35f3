// The boxes that the player has collected on his way open before his eyes: a tap shows what was in them, the next one
// collects it.
#pragma once

#include "screens/frame/PanelPopupItemReward.h"

class StarBurst;
enum class eGameMode : int;

class PanelPopupBoxReward : public PanelPopupItemReward
{
public:
    Ref<StarBurst> vfxReveal;

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& title, const std::vector<ItemInfo>& boxes, std::vector<ItemInfo> contents);
    void OnButton_Close() override;

    /// Shows the boxes of the mode's last payment, if any; returns what else it gave, which is still to be shown.
    static std::vector<ItemInfo> ShowOpened(eGameMode mode);

private:
    std::vector<ItemInfo> m_contents; // until they are seen
};
