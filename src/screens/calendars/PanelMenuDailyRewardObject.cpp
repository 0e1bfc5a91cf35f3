#include "screens/calendars/PanelMenuDailyRewardObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/calendars/PanelPopupDailyRewardsStatus.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuDailyRewardObject);

void PanelMenuDailyRewardObject::Describe(Fields& f)
{
    PanelMenuRewardObject::Describe(f);
    MEMBERS(f, labelDay, spriteHighlight);
}

void PanelMenuDailyRewardObject::PlayClaimAnimation()
{
    constexpr float large = 1.5f, fades = 0.5f, shrinks = 0.25f;
    ToggleClaimed(true, false);
    objClaimed->SetLocalScale(Vec3(large));
    TweenScale::Begin(*objClaimed, shrinks, Vec3(1.0f));
    objClaimed->Get<Widget>()->SetAlpha(0.0f);
    TweenAlpha::Begin(*objClaimed, fades, 1.0f);
}

void PanelMenuDailyRewardObject::EnableDay(int number, const ItemInfo& item, Day day, int64_t opens)
{
    constexpr Color gold{0.96f, 0.72f, 0.18f, 1.0f}, green{0.25f, 0.85f, 0.45f, 1.0f}, white{};
    constexpr int inWeek = 7;
    objItem->InitItem(false);
    EnableReward(item, day == Day::Claimed);
    if (day == Day::Next || day == Day::Later) objItem->ShowWithoutBonus();
    ToggleClaimed(day == Day::Claimed, day == Day::Missed || day == Day::WithPass);
    objItem->OnSelect = [=] { Popups::Open<PanelPopupDailyRewardsStatus>(item, number, day, opens); };
    labelDay->SetText(std::to_string(number));
    spriteHighlight->SetEnabled(day == Day::Now || day == Day::Next || (day == Day::Later && number % inWeek == 0));
    spriteHighlight->SetColor(number % inWeek == 0 ? green : day == Day::Now ? gold : white);
}
