/*
 * Turns the state of one calendar day into texts, a status colour and, for a day that is still
 * ahead, a countdown. All of it follows from the `day` given to ShowPopup, which sets everything
 * once.
 */
#include "screens/calendars/PanelPopupDailyRewardsStatus.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupDailyRewardsStatus);

void PanelPopupDailyRewardsStatus::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, labelStatus, countdown, objItem, colorClaimed, colorMissed, colorAvailable);
}

void PanelPopupDailyRewardsStatus::ShowPopup(const ItemInfo& item, int number, PanelMenuDailyRewardObject::Day day,
                                             int64_t opens)
{
    using enum PanelMenuDailyRewardObject::Day;
    const bool hasToWait = day == Next || day == Later;
    labelTitle->SetText(Texts::Format("k_DAILY_REWARDS_DAY", number));
    // The last case covers the waiting days as well as one that is open now. A Next day therefore
    // gets k_REWARD_INFO_AVAILABLE here, while the status below it says k_AVAILABLE_IN.
    labelInfo->SetText(Texts::Get(day == Claimed    ? "k_REWARD_INFO_COLLECTED"
                                  : day == Missed   ? "k_REWARD_INFO_MISSED"
                                  : day == WithPass ? "k_DAILY_REWARDS_VIP_INACTIVE_DESC"
                                                    : "k_REWARD_INFO_AVAILABLE"));
    labelStatus->SetText(Texts::Get(day == Claimed    ? "k_REWARD_CLAIMED_TITLE"
                                    : day == Missed   ? "k_REWARD_MISS_TITLE"
                                    : day == WithPass ? "k_STORE_LOCK_VIP"
                                    : hasToWait       ? "k_AVAILABLE_IN"
                                                      : "k_DAILY_REWARDS_AVAILABLE_NOW"));
    // Days that need the pass and days that have to wait share the colour of an available one.
    labelStatus->SetColor(day == Claimed ? colorClaimed : day == Missed ? colorMissed : colorAvailable);
    countdown->Object().SetActive(hasToWait);
    // Nothing here changes the texts from waiting to available, so the countdown's callback closes
    // the popup instead. For other days `opens` isn't used.
    if (hasToWait) countdown->Show(opens, [this] { ClosePopup(true); });
    objItem->InitItem(false);
    objItem->EnableItem(item, false);
    if (hasToWait) objItem->ShowWithoutBonus();
}
