// Rewards for watching videos.
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/ScreenFields.h"
#include "items/kinds/eCurrency.h"
#include "player/PlayerData.h"
#include "services/analytics/ReportCatalogue.h"

#include <algorithm>

using namespace Reports;

static bool IsAnyMoney(const RewardItem& reward) { return reward.m_ItemCategory == eItemCategory::CURRENCY; }

// `source` is the index of the field for the label, which differs between the two events that use
// this.
static void PutMoney(const RewardItem& reward, size_t source, QVAEvent& event)
{
    event.fields[source] = "Source";
    QVA::PutMoney(event, reward);
}

static void SendVideo(const Report& report)
{
    constexpr size_t source = 10;
    // Works on a copy, as the report is constant. The label goes into field 10, the last of the
    // 11; for a reward that isn't money the event is sent without these additions.
    QVAEvent event = report.event;
    const auto& reward = report.Get<RewardItem>("reward");
    if (IsAnyMoney(reward)) PutMoney(reward, source, event);
    event.Send();
}

static void PutThing(const RewardItem& reward, const size_t (&places)[4], QVAEvent& event)
{
    const auto subtype = [&](int which) {
        return QVA::GetSubTypeName(which, reward.m_ItemCategory, reward.m_subType1, reward.m_subType2);
    };
    // The four places take the category, both subtypes and the quantity, in this order.
    event.fields[places[0]] = EnumText(reward.m_ItemCategory);
    event.fields[places[1]] = subtype(1);
    event.fields[places[2]] = subtype(2);
    event.fields[places[3]] = std::to_string(reward.m_quantity);
}

/// Reports the rewards for a video on the home screen, as up to ten analytics events. Each has up to five items and one
/// currency.
static void SendHomePrizes(const Report& report)
{
    constexpr size_t most = 10, source = 25;
    // Field 6 is left out of the second group because the row puts the player's level there. Field
    // 25, the last one, is for the label of the currency.
    constexpr size_t places[][4] = {{0, 1, 2, 3}, {4, 5, 7, 8}, {9, 10, 11, 12}, {13, 14, 15, 16}, {17, 18, 19, 20}};
    QVA::Items things = report.Get<QVA::Items>("rewards");
    // Moves the currencies behind the other items and keeps the order within both. `money` is the
    // rear part, so money.begin() is also the end of the items.
    const auto money = std::ranges::stable_partition(things, [](const RewardItem& each) { return !IsAnyMoney(each); });
    auto thing = things.begin(), coin = money.begin();
    // Seven items and three currencies give three events: five items and a currency, two items and
    // a currency, then a currency alone. Without rewards nothing is sent, and what doesn't fit
    // into ten events is left out.
    for (size_t i = 0; i < most && (thing != money.begin() || coin != things.end()); ++i) {
        QVAEvent event = report.event;
        for (const auto& place : places)
            if (thing != money.begin()) PutThing(*thing++, place, event);
        if (coin != things.end()) PutMoney(*coin++, source, event);
        event.Send();
    }
}

void AdvertReports()
{
    // The numbers 11 and 26 are the sizes of the events, and must stay above the highest fields
    // that the functions above write: 10 and 25.
    AddRows({
        {"On_Ad_Clicked", "Ad_Clicked", 11, "0 @place, 1 kind, 2 reward:quantityFull, 6 @level", Shape{"", SendVideo}},
        {"OnWatch_Home_Ad", "Watch_Home_Ad", 26, "0 action, 1 isThere?Yes:No, 6 @level"},
        {"Claim_Home_Ad_Rewards", "Claim_Home_Ad_Rewards", 26, "6 @level", Shape{"rewards", SendHomePrizes}},
    });
}
