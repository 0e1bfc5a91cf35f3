/*
 * Lists an event's prizes with one picture and one caption per row, in place of the base row's
 * list of rewards. The popup's MakeRow supplies the special row, whose LoadRewards leaves the
 * picture and text to SponsorPrize.
 */
#include "screens/boards/PanelPopupEventSponsorRewards.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "screens/boards/SponsorPrize.h"

LISTED_COMPONENT(PanelPopupEventSponsorRewards);
LISTED_COMPONENT(PanelPopupEventSponsorRewardsObject);

void PanelPopupEventSponsorRewardsObject::Describe(Fields& f)
{
    PanelPopupEventRewardsObject::Describe(f);
    MEMBERS(f, textureItem, labelItem);
}

void PanelPopupEventSponsorRewardsObject::LoadRewards(const std::vector<RewardItem>& rewards, bool)
{
    // Only the first reward is shown, and any further ones are ignored. An empty list passes null,
    // which yields no text and so the dash below.
    const std::string words = SponsorPrize::Show(*textureItem, rewards.empty() ? nullptr : &rewards.front());
    labelItem->SetText(words.empty() ? "-" : words);
    Object().SetActive(true);
}

void PanelPopupEventSponsorRewards::ShowPopup(std::shared_ptr<EventData> event, const EventStanding& standing)
{
    PanelPopupEventRewards::ShowPopup(std::move(event), standing, true);
}

Ref<PanelPopupEventRewardsObject> PanelPopupEventSponsorRewards::MakeRow()
{
    const auto row = Templates::Make<PanelPopupEventSponsorRewardsObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupEventSponsorRewardsObject", gridRewards->Object());
    return row.Get();
}
