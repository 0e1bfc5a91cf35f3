// Tells how a campaign's event must be won to open the next one, and after a fight, which condition was missed.
#pragma once

#include "modes/events/CampaignData.h"
#include "ui/framework/popups/PopUpBase.h"

class Label;
class Table;

class PanelPopupUnlockingConditions : public PopUpBase
{
public:
    using Missed = CampaignEventData::Missed;

    Ref<Label> labelDescription;
    Ref<Table> tableConditions;

    void Describe(Fields& f) override;
    void ShowPopup(const CampaignEventData& wish, const std::optional<Missed>& missed, const char* rule = nullptr);
    /// Warns before the fight that the team can't win in the way that opens the next event. The right button continues
    /// anyway.
    static void Warn(const CampaignEventData& wish, bool isForMen, PopupManagerButtonDelegate callback);

private:
    void AddCondition(const std::string& text, std::optional<bool> isMet);
};
