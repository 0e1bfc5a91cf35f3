// Items and rewards in rows: "what:quantity", and lists that fill several fields, as "4 rewards:others" fills ten.
#include "engine/data/Text.h"
#include "game/reports/ItemFields.h"
#include "game/reports/PlayerFields.h"
#include "items/ItemInfo.h"
#include "services/analytics/ReportCatalogue.h"

template <QVA::Fields (*fields)(const QVA::Items&)> static std::string AllOf(const QVA::Items& rewards)
{
    return Text::Join(fields(rewards), ";");
}
template <QVA::Fields (*fields)(const QVA::Items&, const EventData*)>
static std::string AllOf(const QVA::Items& rewards)
{
    return Text::Join(fields(rewards, nullptr), ";");
}

void ItemReports()
{
    using namespace Reports;
    AddWriter<RewardItem>("quantity", QVA::GetItemNameQty);
    AddWriter<RewardItem>("quantityFull", QVA::GetItemNameQtyFull);
    AddWriter<ItemInfo>("owned", [](const ItemInfo& item) { return std::to_string(QVA::GetItemQuantity(item.Id())); });
    AddWriter<QVA::Items>("list", QVA::GetItemNameQtyForList);
    AddWriter<QVA::Items>("xpStatus", [](const QVA::Items& rewards) {
        int xp = 0;
        for (const RewardItem& item : rewards)
            if (item.m_ItemCategory == eItemCategory::XP) xp = item.m_quantity;
        return QVA::GetXPStatus(xp);
    });
    AddWriter<QVA::Items>("xpOfAll", [](const QVA::Items& rewards) {
        int xp = 0;
        for (const RewardItem& item : QVA::Select(rewards, {eItemCategory::XP})) xp += item.m_quantity;
        return QVA::GetXPStatus(xp);
    });
    AddWriter<QVA::Items>("others", AllOf<QVA::GetParamList_RewardOthers>);
    AddWriter<QVA::Items>("lvlUp", AllOf<QVA::GetParamList_RewardLvlUp>);
    AddWriter<QVA::Items>("rankUp", AllOf<QVA::GetParamList_RewardRankUp>);
    AddWriter<QVA::Items>("rankUpTagNew", AllOf<QVA::GetParamList_RewardRankUp_TagNew>);
    AddWriter<QVA::Items>("allFtue", AllOf<QVA::GetParamList_RewardAll_FTUE>);
    AddWriter<QVA::Items>("others1v1", AllOf<QVA::GetParamList_RewardOthers_1v1>);
    AddWriter<QVA::Items>("othersMilestone", AllOf<QVA::GetParamList_RewardOthers_MileStoneTagNew>);
    AddWriter<QVA::Items>("othersRank", AllOf<QVA::GetParamList_RewardOthers_RankTagNew>);
    AddWriter<QVA::Items>("shardKeys", QVA::GetParamList_RewardShardKeys);
    AddWriter<QVA::Items>("currencies", QVA::GetParamList_RewardCurrency);
}
