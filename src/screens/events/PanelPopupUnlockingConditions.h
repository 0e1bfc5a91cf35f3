// How a campaign's event must be won so that the next one opens. After such a fight it tells what was missed.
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
    /// Before the fight, about a team that can't win like that. The right button goes on all the same.
    static void Warn(const CampaignEventData& wish, bool isForMen, PopupManagerButtonDelegate callback);

private:
    void AddCondition(const std::string& text, std::optional<bool> isMet);
};
