// Opens the reward boxes that the player has collected on the map's nodes: a tap shows their contents, the next one
// collects them.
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

    /// Shows the boxes that were opened when the mode last paid the player's rewards, if there are any. Returns the
    /// other rewards, which still have to be shown.
    static std::vector<ItemInfo> ShowOpened(eGameMode mode);

private:
    std::vector<ItemInfo> m_contents; // what the boxes contain; emptied when the contents are shown
};
