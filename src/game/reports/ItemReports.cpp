// How rows of the catalogue describe items and rewards. In a row, "what:quantity" fills one field. "4 rewards:others"
// fills ten fields, from number 4 on.
#include "engine/data/Text.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/ItemInfo.h"
#include "services/analytics/ReportCatalogue.h"

void ItemReports()
{
    using namespace Reports;
    AddWriter<RewardItem>("quantity", QVA::GetItemNameQty);
    AddWriter<RewardItem>("quantityFull", QVA::GetItemNameQtyFull);
    AddWriter<QVA::Items>("xpStatus", [](const QVA::Items& rewards) {
        int xp = 0;
        for (const RewardItem& item : rewards)
            if (item.m_ItemCategory == eItemCategory::XP) xp = item.m_quantity;
        return QVA::GetXPStatus(xp);
    });
    AddWriter<QVA::Items>("xpOfAll", [](const QVA::Items& rewards) { return QVA::GetXPStatus(QVA::XpIn(rewards)); });
    AddWriter<QVA::Items>(
        "others", [](const QVA::Items& rewards) { return Text::Join(QVA::GetParamList_RewardOthers(rewards), ";"); });
}
