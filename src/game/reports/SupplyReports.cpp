// Kits, boosts and energy that the player uses or buys, and the rewards of calendars.
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "game/reports/fields/ScreenFields.h"
#include "items/ItemInfo.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "services/analytics/ReportCatalogue.h"

using namespace Reports;

/// "Heal" or "Revive"; for alliance events with "Alliance_" before it.
static std::string KitEvent(const ItemInfo& kit)
{
    const std::string type = Text::ToUpper(QVA::GetSubTypeName(1, kit.Item, kit.Subtype1, 0));
    const bool isOfAlliance = kit.Item == eItemCategory::ALLIANCE_HEAL_REVIVE_KIT;
    return std::string(isOfAlliance ? "Alliance_" : "") + (Text::Contains(type, "HEAL") ? "Heal" : "Revive");
}

/// Returns where the player has used the item: the previous screen and, after a bar, the place in the mode. For items
/// of alliances, that place is only given in the alliances' events, since they can't be used elsewhere.
static std::string PlaceOfUse(const ItemInfo& item)
{
    using enum eGameMode;
    const eGameMode mode = GameManager::Mode();
    const bool isOnTheWay = IsOneOf(mode, {STORY_MODE, PVE_EVENT, CAMPAIGN_EVENT, ROAD_TO_GLORY});
    const std::string status = item.Item == eItemCategory::ALLIANCE_HEAL_REVIVE_KIT
                                   ? mode == ALLIANCE_EVENT ? "ALLIANCE_EVENT|" + QVA::GetAllianceEventModeStatus() : ""
                               : isOnTheWay ? QVA::GetCurrentModeStatus(QVA::Form::Full, false)
                                            : QVA::GetPVPModeStatus(QVA::Form::Full, VersusMode::Current().Mode);
    return QVA::GetBarSeperatorParam(QVA::GetSourceScreen(true), status);
}

/// Reports gold and cash as money, and everything else as items.
static void SendDailyReward(const Report& report)
{
    QVAEvent event = report.event;
    const auto& reward = report.Get<RewardItem>("reward");
    if (QVA::IsCoin(reward)) {
        event.fields[10] = "Source";
        QVA::PutMoney(event, reward);
    }
    event.Send();
}

void SupplyReports()
{
    AddWriter<ItemInfo>("place", PlaceOfUse);
    AddWriter<ItemInfo>("kitEvent", KitEvent);
    AddWriter<ItemInfo>("type", [](const ItemInfo& item) {
        return Text::ToUpper(QVA::GetSubTypeName(1, item.Item, item.Subtype1, item.Subtype2));
    });
    AddWriter<RewardItem>("category", [](const RewardItem& item) { return EnumText(item.m_ItemCategory); });
    AddWriter<RewardItem>("count", [](const RewardItem& item) { return std::to_string(item.m_quantity); });
    AddRows({
        {"OnHeal_ReviveUse", "=kit:kitEvent", 11,
         "0 who:info, 1 'Use', 2 kit:place, 3 kit:type, 4 owned|used, 6 @level"},
        {"OnHeal_ReviveBuy", "=kit:kitEvent", 11, "1 'Buy', 2 kit:place, 3 kit:type, 4 owned|used, 6 @level, 10 'Sink'",
         Money{"#currency", "price"}},
        {"OnKitForLesson", "=kit:kitEvent", 11, "1 'Buy', 2 kit:place, 3 kit:type, 4 '0|1', 5 'FTUE', 6 @level",
         Money{"'-1'", "'-1'", "'-1'"}},
        {"OnBoostUse", "Boost", 11, "1 'Use', 2 boost:place, 3 boost:type, 4 owned|used, 6 @level"},
        {"OnBoostBuy", "Boost", 11, "1 'Buy', 2 boost:place, 3 boost:type, 4 owned|used, 6 @level, 10 'Sink'",
         Money{"#currency", "price"}},
        {"OnEnergyRecharge", "Energy_Recharge", 11,
         "0 'Recharge', 1 @energy, 2 refill:type, 3 used, 6 @level, 10 'Sink'", Money{"#currency", "price"}},
        {"OnDailyReward", "Daily_Reward", 11,
         "0 calendar, 1 reward:quantity, 2 reward:category, 3 day, 4 'Claim', 6 @level", Shape{"", SendDailyReward}},
        {"BeginnerCalenderClaimed", "BEGINEER_CALENDAR", 26, "0 day, 1 reward:category|reward:count"},
    });
}
