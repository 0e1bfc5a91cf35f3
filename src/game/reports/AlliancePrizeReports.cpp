// Rewards from events and seasons of alliances, sorted into money, materials for levels, materials for ranks, and
// everything else. The names of these reports depend on what the rewards are for.
#include "backend/QV_League.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/ItemNames.h"
#include "items/kinds/eAllianceHealKitType.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventData.h"
#include "player/PlayerData.h"
#include "services/analytics/ReportCatalogue.h"
#include "social/alliance/AllianceManager.h"

#include <algorithm>
#include <array>
#include <functional>

using namespace Reports;
using enum eItemCategory;

// --- Lists of one kind: "TIER_1|TIER_3"

using WriteItem = std::string (*)(const RewardItem&);

static std::string Joined(const QVA::Items& items, WriteItem write)
{
    std::vector<std::string> texts;
    for (const RewardItem& item : items) texts.push_back(write(item));
    return Text::Join(texts, "|");
}

static std::string QuantityOf(const RewardItem& item) { return std::to_string(item.m_quantity); }
static std::string WorthOf(const RewardItem& item)
{
    const ItemRules* rules = ItemTables::Current().Rules({item.m_ItemCategory, item.m_subType1, item.m_subType2});
    return std::to_string(rules ? rules->worth : 0);
}

/// Fills three fields: the label, the names of the items, and their numbers. False if there are no items.
static bool FillThree(QVAEvent& event, size_t at, const std::string& label, const QVA::Items& items)
{
    if (items.empty()) return false;
    event.fields[at] = label;
    event.fields[at + 1] = Joined(items, QVA::SubtypeName<1>);
    event.fields[at + 2] = Joined(items, QuantityOf);
    return true;
}

// --- The reports

/// Returns the analytics event, in which the fields that all these reports share are filled already. For a season,
/// clears the fields about the map and the team.
static QVAEvent BeginningOf(const Report& report)
{
    QVAEvent event = report.event;
    if (report.Find("season")->As<EventData>())
        for (const size_t ofMap : {13, 14, 20}) event.fields[ofMap].clear();
    return event;
}

static void SendAllianceMoney(const Report& report)
{
    const QVA::Items money = QVA::Select(report.Get<QVA::Items>("rewards"), {CURRENCY});
    QVAEvent event = BeginningOf(report);
    for (const RewardItem& item : money) {
        event.fields[1] = QVA::GetCurrencyName(item.m_subType1);
        event.fields[25] = "Source";
        QVA::PutMoney(event, item);
        event.Send();
    }
    if (money.empty() && report.Find("isAlways")->IsTrue()) event.Send();
}

/// positions of the fields for rewards; the fields between them describe the alliance's event
constexpr std::array<size_t, 7> groupsAt = {2, 5, 8, 14, 17, 20, 23};

static void SendAllianceLevelUp(QVAEvent event, const QVA::Items& items)
{
    using enum eCharacterColors;
    if (items.empty()) return;
    event.fields[1] = "Levelup";
    size_t place = 0;
    for (const eCharacterColors color : {TRANSPERENT, BRAWLER, TECHNICAL, POWERHOUSE, WILDCARD, HIGHFLYER, SHOWMAN}) {
        const QVA::Items ofColor = QVA::OfSubtype2(items, static_cast<int>(color));
        const size_t at = groupsAt[place++];
        if (FillThree(event, at, EnumText(color), ofColor)) event.fields[at + 2] += "||" + Joined(ofColor, WorthOf);
    }
    event.Send();
}

/// Sends the materials for ranks. Basic and advanced materials, which suit all classes, are written into the same three
/// fields; the materials for each single class have fields of their own.
static void SendAllianceRankUp(QVAEvent event, const QVA::Items& items)
{
    using enum eRankUpMaterialTypes;
    if (items.empty()) return;
    event.fields[1] = "Rankup";
    const QVA::Items basic = QVA::OfSubtype2(items, static_cast<int>(BASIC)),
                     advanced = QVA::OfSubtype2(items, static_cast<int>(ADVANCED));
    FillThree(event, groupsAt[0], EnumText(BASIC), basic);
    QVAEvent other = event;
    if (FillThree(other, groupsAt[0], EnumText(ADVANCED), advanced))
        for (size_t i = 0; i < 3; ++i) {
            std::string& text = event.fields[groupsAt[0] + i];
            text += (basic.empty() ? "" : i == 0 ? "|" : "||") + other.fields[groupsAt[0] + i];
        }
    size_t place = 1;
    for (const eRankUpMaterialTypes type : {BRAWLER, TECHNICAL, POWERHOUSE, WILDCARD, HIGHFLYER, SHOWMAN})
        FillThree(event, groupsAt[place++], EnumText(type), QVA::OfSubtype2(items, static_cast<int>(type)));
    event.Send();
}

static void SendAllianceOthers(QVAEvent event, const QVA::Items& rewards)
{
    const auto heals = [](const RewardItem& kit) {
        return Text::Contains(EnumText(static_cast<eAllianceHealKitType>(kit.m_subType1)), "HEAL");
    };
    QVA::Items healing = QVA::Select(rewards, {ALLIANCE_HEAL_REVIVE_KIT}), reviving = healing,
               refills = QVA::OfSubtype2(QVA::Select(rewards, {ENERGY_REFILLS}), 1);
    std::erase_if(healing, std::not_fn(heals));
    std::erase_if(reviving, heals);
    const QVA::Items people = QVA::Select(rewards, {CHARACTERS});
    event.fields[1] = "Others1";
    bool isAny = FillThree(event, groupsAt[0], "CHARACTERS", people);
    if (isAny) event.fields[groupsAt[0] + 2] = Joined(people, QVA::SubtypeName<2>);
    isAny |= FillThree(event, groupsAt[1], "ALLIANCE_HEAL_KIT", healing);
    isAny |= FillThree(event, groupsAt[2], "ALLIANCE_REVIVE_KIT", reviving);
    isAny |= FillThree(event, groupsAt[3], "BOOSTS", QVA::Select(rewards, {BOOSTS}));
    isAny |= FillThree(event, groupsAt[4], "Alliance_Energy_Refills", refills);
    isAny |= FillThree(event, groupsAt[5], "GACHA", QVA::Select(rewards, {GACHA}));
    isAny |= FillThree(event, groupsAt[6], "GACHA_SHARDS", QVA::Select(rewards, {GACHA_SHARDS}));
    if (isAny) event.Send();
}

/// Sends overdrive materials and skill materials; for skill materials also their class.
static void SendSkills(QVAEvent event, const QVA::Items& rewards)
{
    event.fields[1] = "Others2";
    bool isAny = false;
    const std::pair<eItemCategory, size_t> kinds[] = {
        {OVERDRIVE_MATERIAL, 2}, {SKILL_MATERIAL_SMASH, 6}, {SKILL_MATERIAL_STEAL, 14}};
    for (const auto& [category, at] : kinds) {
        QVA::Items items;
        std::ranges::copy_if(rewards, std::back_inserter(items),
                             [=](const RewardItem& item) { return item.m_ItemCategory == category; });
        if (!FillThree(event, at, EnumText(category), items)) continue;
        event.fields[at + 3] = std::exchange(event.fields[at + 2], Joined(items, QVA::SubtypeName<2>));
        isAny = true;
    }
    if (isAny) event.Send();
}

static void SendGroups(const Report& report)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    const QVAEvent event = BeginningOf(report);
    SendAllianceLevelUp(event, QVA::Select(rewards, {CHAR_LEVELUP_MATERIAL}));
    SendAllianceRankUp(event, QVA::Select(rewards, {CHAR_RANKUP_MATERIAL}));
    SendAllianceOthers(event, rewards);
    SendSkills(event, rewards);
}

// --- Reasons for the rewards

/// Reports rewards: money first, then everything else. If they aren't for a season, they are for the event in which the
/// player is.
static void SendAllPrizes(const std::string& money, const std::string& lists, const QVA::Items& rewards, bool isAlways,
                          const EventData* season = nullptr)
{
    Record("OnAllianceEventRewardsCurrency",
           {{"name", money}, {"rewards", rewards}, {"isAlways", isAlways}, {"season", season}});
    Record("OnAllianceEventRewards", {{"name", lists}, {"rewards", rewards}, {"season", season}});
}

static void SendEventPrizes(const Report& report)
{
    const std::string part = report.Text("part"), name = "Event_" + part;
    const bool isFight = part == "Fight";
    SendAllPrizes(isFight ? name + "_Rewards_Currency" : name, name + "_Rewards", report.Get<QVA::Items>("rewards"),
                  !isFight);
}

/// Reports the progress of a quest that all members of an alliance complete together, with its rewards.
static void SendAllianceQuestPrize(const Report& report, const char* kind, const Value& number,
                                   const std::string& score)
{
    const auto& quest = report.Get<EventData>("season");
    const auto tell = [&](const char* what, const QVA::Items& rewards, const std::string& points) {
        Record("OnAllianceQuest", {{"kind", std::string(kind) + what},
                                   {"quest", quest},
                                   {"number", number},
                                   {"score", points},
                                   {"rewards", rewards}});
    };
    const bool isRank = std::string_view(kind) == "Rank_";
    if (!isRank) tell("Achieved", {}, "");
    tell("Rewards", report.Get<QVA::Items>("rewards"), score);
    if (isRank) tell("Achieved", {}, score);
}
static void SendAllianceQuest(const Report& report)
{
    QVA::OnRecieveReward(report.event, report.Get<QVA::Items>("rewards"));
}

static void SendAllianceMilestone(const Report& report)
{
    const auto& season = report.Get<EventData>("season");
    if (season.mode == eGameMode::QUEST)
        return SendAllianceQuestPrize(report, "Milestone_", *report.Find("number"), Text::Exact(season.Score()));
    Record("Alliance_Season_Milestone_Achieved", {{"season", season.league->id}, {"number", *report.Find("number")}});
    SendAllPrizes("Season_Milestone_Rewards_Currency", "Season_Milestone_Rewards", report.Get<QVA::Items>("rewards"),
                  false, &season);
}

static void SendAllianceRank(const Report& report)
{
    const auto& season = report.Get<EventData>("season");
    if (season.mode == eGameMode::QUEST)
        return SendAllianceQuestPrize(report, "Rank_", *report.Find("rank"), report.Text("score"));
    Record("Alliance_Season_Rank_Achieved",
           {{"season", season.league->id}, {"rank", *report.Find("rank")}, {"score", *report.Find("score")}});
    SendAllPrizes("Season_Rank_Rewards_Currency", "Season_Rank_Rewards", report.Get<QVA::Items>("rewards"), false,
                  &season);
}

void AlliancePrizeReports()
{
    AddValue("allianceMembers", [] {
        const auto clan = AllianceManager::MyClan();
        return clan ? std::to_string(clan->memberCount) : "";
    });
    AddWriter<QVA::Items>("xp", [](const QVA::Items& rewards) { return std::to_string(QVA::XpIn(rewards)); });
    AddWriter<EventData>("idAndName", [](const EventData& event) {
        return event.league->id + ";" + WithoutSemicolons(event.league->name);
    });
    AddRows({
        {"OnAllianceEventPaid", "", 0, "", Shape{"part, rewards", SendEventPrizes}},
        {"OnAllianceMilestonePaid", "", 0, "", Shape{"season, number, rewards", SendAllianceMilestone}},
        {"OnAllianceRankPaid", "", 0, "", Shape{"season, rank, score, rewards", SendAllianceRank}},
        {"OnAllianceQuest", "='Alliance_Quest_'+kind", 26,
         "0 quest:leagueId, 6 @level, 18 @allianceName, 19 quest:league, 20 number, 22 @allianceTag, 23 score",
         Shape{"rewards", SendAllianceQuest}, Switch::None},
        {"Alliance_Season_Milestone_Achieved", "Alliance_Season_Milestone_Achieved", 26,
         "0 @alliance, 11 season, 13 number, 14 number"},
        {"Alliance_Season_Rank_Achieved", "Alliance_Season_Rank_Achieved", 26,
         "0 @allianceSelf, 6 '0', 7 @hasSeasonPass, 8 @allianceEnergy, 9 rank, 10 score, 11 season, 13 rank"},
        {"OnAllianceEventRewardsCurrency", "='Alliance_'+name", 26,
         "0 @allianceName, 2 @allianceMembers, 4 @level, 5 rewards:xp, 6 @allianceStanding, "
         "11 season:idAndName/@allianceEvent, 13 @allianceDifficulty, 14 @allianceNode, 20 @allianceRatings",
         Shape{"rewards, isAlways", SendAllianceMoney}},
        {"OnAllianceEventRewards", "='Alliance_'+name", 26,
         "0 @allianceName, 11 season:idAndName/@allianceEvent, 13 @allianceDifficulty", Shape{"rewards", SendGroups}},
    });
}
