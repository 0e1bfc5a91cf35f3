// Reports on the reward boxes at the end of an event's map: what they contained.
#include "backend/QV_League.h"
#include "game/kinds/eGameMode.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "game/reports/fields/RewardShapes.h"
#include "items/ItemNames.h"
#include "items/kinds/eDifficulty.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"

#include <algorithm>
#include <fmt/format.h>

using namespace Reports;
using enum eItemCategory;

/// Sends lists of what a reward box contained, one text for each kind of item. Sends nothing if the box had none of
/// these kinds.
static void SendBoxList(const Report& report, const char* kind, QVA::Fields lists)
{
    if (std::ranges::all_of(lists, &std::string::empty)) return;
    lists.push_back(QVA::GetXPStatus(QVA::XpIn(report.Get<QVA::Items>("rewards"))));
    RewardShapes::SendList(report.event, kind, lists);
}

/// Reports what a box contained: one analytics event for each group of items, such as those for training, and one for
/// each amount of Gold and Cash.
static void SendBox(const Report& report)
{
    if (static_cast<eGameMode>(report.Find("mode")->Number()) != eGameMode::PVE_EVENT) return;
    const auto& contents = report.Get<QVA::Items>("rewards");
    QVA::Fields items, cases;
    for (const eItemCategory kind : {HEAL_REVIVE_KIT, BOOSTS, ENERGY_REFILLS, OVERDRIVE_MATERIAL, SKILL_MATERIAL_SMASH})
        items.push_back(QVA::GetItemNameQtyForList(QVA::Select(contents, {kind})));
    for (const eItemCategory kind : {CHARACTERS, GACHA, GACHA_SHARDS})
        cases.push_back(QVA::GetItemNameQtyForList(QVA::Select(contents, {kind})));
    cases.resize(5);
    if (const std::string team = RewardShapes::TeamOfEvent(); !team.empty())
        items.back() += (items.back().empty() ? "" : "|") + team;
    const EventData* played = EventManager::Current().CurrentEvent().get();
    SendBoxList(report, "Item", items);
    RewardShapes::SendList(report.event, "Level_Up", QVA::GetParamList_RewardLvlUp(contents, played));
    RewardShapes::SendList(report.event, "Rank_Up", QVA::GetParamList_RewardRankUp(contents, played));
    SendBoxList(report, "Gacha", cases);
    for (const RewardItem& money : contents) {
        if (!QVA::IsCoin(money)) continue;
        QVAEvent event = report.event;
        event.name += "Currency";
        event.fields.resize(11);
        event.fields[6] = QVA::GetXPStatus(0);
        QVA::PutMoney(event, money);
        event.Send();
    }
}

void BoxReports()
{
    AddWriterOf("boxDifficulty", [](const Value& difficulty) {
        const auto event = EventManager::Current().CurrentEvent();
        return event && event->league
                   ? fmt::format("EV{}_{}|{}", event->league->id, WithoutSemicolons(event->league->name),
                                 EnumText(static_cast<eDifficulty>(difficulty.Number())))
                   : std::string();
    });
    AddWriterOf("boxTier", [](const Value& tier) {
        return Utility::GetSubtypeName(REWARD_BOX, 1, static_cast<int>(tier.Number()));
    });
    AddRows({
        {"OnBoxPaid", "Events_Difficulty_Box_Rewards_", 2, "0 difficulty:boxDifficulty, 1 tier:boxTier|number",
         Shape{"mode, rewards", SendBox}},
    });
}
