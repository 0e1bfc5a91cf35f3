/*
 * Fills one reward row with its texts and item, and later marks it as received. EnableReward hides
 * the tick, so EnableTick has to come after it.
 */
#include "screens/calendars/PanelPopupDailyRewardsClaimObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupDailyRewardsClaimObject);

void PanelPopupDailyRewardsClaimObject::Describe(Fields& f) { MEMBERS(f, labelTitle, labelName, objItem, claimTick); }

void PanelPopupDailyRewardsClaimObject::EnableReward(const std::string& title, const ItemInfo& item)
{
    labelTitle->SetText(title);
    labelName->SetText(PanelMenuItemObject::GetTitle(item));
    objItem->InitItem(false);
    objItem->EnableItem(item, false);
    claimTick->SetActive(false);
}

void PanelPopupDailyRewardsClaimObject::EnableTick()
{
    constexpr float large = 2.0f, seconds = 0.3f;
    claimTick->SetActive(true);
    // The tick starts at twice its size and shrinks to 1 within 0.3 seconds. BackOut overshoots
    // its goal, so the tick dips a little below full size before it settles.
    claimTick->SetLocalScale(Vec3(large));
    TweenScale::Begin(*claimTick, seconds, Vec3(1.0f), {.ease = Ease::BackOut});
}
