// A new player's first steps: the terms, the lessons, and their rewards. The first tour isn't among them, since no
// lesson teaches it; StoryReports.cpp reports it like any other. AppReports.cpp reports downloads.
#include "engine/data/Text.h"
#include "fight/episodes/NodeFight.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/GachaItem.h"
#include "items/ItemNames.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eDifficulty.h"
#include "items/tables/Gacha.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/ReportCatalogue.h"

#include <fmt/format.h>

using namespace Reports;
using enum eItemCategory;

// Decides by the name of the enumerator, so renaming a GachaType can change which number the
// reports of the first cases carry.
static bool IsFirst(GachaType type) { return Text::Contains(EnumText(type), "FTUE1"); }

/// Sends the drawn item first, and then the wrestler whom the player has received.
static void SendFirstCase(const Report& report)
{
    const auto& item = report.Get<GachaItem>("item");
    // Both "case" and "item" must be told, since the result of Find is used without a test.
    const auto type = static_cast<GachaType>(report.Find("case")->Number());
    QVAEvent event = report.event;
    // The details are looked up among the player's own wrestlers, so the drawn one must have been
    // added before this report is sent.
    const auto* who = item.m_ItemCategory == CHARACTERS
                          ? PlayerData::Current().GetOwnedCharacterDetails(
                                static_cast<eCharacterNames>(item.m_subType1), static_cast<eRarity>(item.m_subType2))
                          : nullptr;
    // An item that isn't a wrestler, or a wrestler who isn't found, sends one event with a single
    // empty field and ends here. The second event is then left out as well.
    if (!who) return QVAEvent{.name = event.name, .fields = {""}}.Send();
    const char* number = IsFirst(type) ? "1" : "2";
    const std::string info = QVA::GetCharacterInfo(*who);
    // Replaces the whole list, so nothing from the row remains. The empty texts hold their places:
    // the list has 11 entries, with the level at index 8.
    event.fields = {std::string("Lootcase_Open") + number,
                    std::string("Lootcase_Type") + number,
                    "Lootcase_" + EnumText(type),
                    EnumText(item.m_ItemCategory),
                    info,
                    "1",
                    "Unowned",
                    "",
                    std::to_string(PlayerData::Level()),
                    "",
                    ""};
    event.Send();
    // The same event is used again under the same name, now with three fields. For a first case
    // they begin with "Loot_Reward1" and "Character_Added1".
    event.fields = {std::string("Loot_Reward") + number, std::string("Character_Added") + number, info};
    event.Send();
}

// --- The taught fights

static std::string FighterText(const TagTeam* team)
{
    // Index 0 is the team's first fighter. Without a team, a null pointer is passed on to
    // GetCharacterInfo1.
    const auto first = team ? team->GetPlayerDetails(0) : nullptr;
    return QVA::GetCharacterInfo1(first.Get());
}

/// Describes the first member of the player's story team who isn't fighting, and so could be the partner. Empty if
/// there is none.
static std::string PartnerText()
{
    const auto& team = TagManager::Current().m_playerTagTeam;
    const auto first = team ? team->GetPlayerDetails(0) : nullptr;
    // Compares names and not rarities, so another version of the fighting wrestler is passed over
    // as well. If nobody is known to be fighting, the first filled place of the team is taken.
    for (const CharacterDetails* one :
         PlayerData::Current().m_teamSystem->GetTeam(eGameMode::STORY_MODE)->GetCharacterListForTeam())
        if (one && (!first || one->m_eNames != first->m_eNames)) return QVA::GetCharacterInfo1(one);
    return {};
}

/// Sends one analytics event for each amount of money, with the balance that the player will have once the reward is
/// paid.
static void SendMoney(QVAEvent event, const QVA::Items& rewards)
{
    const QVA::Items money = QVA::Select(rewards, {CURRENCY});
    // Without money the event still goes out once, unchanged, so the end of a lesson is reported
    // in either case.
    if (money.empty()) return event.Send();
    event.fields[10] = "Source";
    // Keeps a running sum for each currency. Two rewards of 100 and 50 in the same currency pass
    // 100 and then 150, so the second balance includes the first reward. A different currency
    // starts again from 0.
    std::map<int, int64_t> sums;
    for (const RewardItem& reward : money) {
        QVA::PutMoney(event, reward, sums[reward.m_subType1] += reward.m_quantity);
        event.Send();
    }
}

static void SendGoods(const std::string& event, const std::string& first, const std::string& second,
                      const QVA::Items& rewards)
{
    QVAEvent goods{.name = event, .fields = QVA::GetParamList_RewardAll_FTUE(rewards)};
    goods.fields.emplace_back(); // adds an empty last field, since a semicolon follows each list
    // The two labels go in front of the finished list. Goods "a" and "b" become first, second,
    // "a", "b" and an empty field.
    goods.fields.insert(goods.fields.begin(), {first, second});
    goods.Send();
}

/// Reports the end of a lesson's fight, before the reward is paid.
static void SendFightEnd(const Report& report)
{
    const NodeFight* fight = NodeFight::Current();
    if (!fight) return;
    // "number" must be told. It selects the labels and also decides which fields are filled below.
    const auto number = report.Find("number")->Number();
    const QVA::Items& rewards = fight->m_reward.m_ItemList;
    int xp = 0;
    for (const RewardItem& reward : QVA::Select(rewards, {XP})) xp = reward.m_quantity;
    // Mode and difficulty are fixed to story and EASY here and aren't read from the fight. The
    // total is what the player holds at this moment.
    const std::string shards = fmt::format(
        "STORY|{}|{}", Gacha::GetFightRewardShards(eGameMode::STORY_MODE, eDifficulty::EASY),
        PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaShards(GachaType::STORY_SHARDS));
    // The row gives no field texts, but it does set the size of 11. The writes by index below, and
    // "Source" at index 10 in SendMoney, rely on that size.
    QVAEvent event = report.event;
    event.fields[0] = fmt::format("Intro_Fight{}_Complete", number);
    event.fields[1] = fmt::format("Complete{}", number);
    event.fields[2] = FighterText(TagManager::Current().m_playerTagTeam.Get());
    event.fields[3] = FighterText(TagManager::Current().m_opponentTagTeam.Get());
    // The first lesson leaves the partner's field empty.
    if (number > 1) event.fields[4] = PartnerText();
    event.fields[6] = QVA::GetXPStatus(xp);
    // Lesson 3 carries the shards in field 8, while the others carry them in field 9.
    event.fields[number == 3 ? 8 : 9] = shards;
    // SendMoney takes the event by value, so its changes don't come back. The goods then go out as
    // a separate event that shares just the name.
    SendMoney(event, rewards);
    SendGoods(event.name, fmt::format("Intro_Fight{}_Reward", number), fmt::format("Fight{}_Reward_Collect", number),
              rewards);
}

/// Reports the end of the player's first episode, or of the first season.
static void SendFirstEnd(const Report& report)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    // This goes first and sends at least one event, so the completion is reported even if there
    // are no rewards. The goods follow only if their list isn't empty.
    SendMoney(report.event, rewards);
    const std::string part = report.Text("part");
    // The first label depends on the part: "Episode1" gives "Episode1_Reward", and any other part,
    // say "Season1", gives "Season1_Complete_Rewards". The second label has the same ending for
    // both.
    if (!QVA::GetParamList_RewardAll_FTUE(rewards).empty())
        SendGoods(report.event.name, part + (part == "Episode1" ? "_Reward" : "_Complete_Rewards"),
                  part + "_Reward_Collect", rewards);
}

static std::string TeamText(const TagTeam* team)
{
    std::vector<std::string> texts;
    // A missing team ends the loop before its size is read, so no fighter is described.
    for (int i = 0; team && i < team->GetSize(); ++i)
        texts.push_back(QVA::GetCharacterInfo2(team->GetPlayerDetails(i).Get()));
    return Text::Join(texts, "||");
}

void LessonReports()
{
    // The lambdas fetch the teams when a row is written, so the values describe the teams of that
    // moment and not those at registration.
    AddValue("ownTeam", [] { return TeamText(TagManager::Current().m_playerTagTeam.Get()); });
    AddValue("otherTeam", [] { return TeamText(TagManager::Current().m_opponentTagTeam.Get()); });
    // Rows with an empty field text leave the filling to their handlers, SendFightEnd and
    // SendFirstCase. Elsewhere quoted pieces are joined with told values: in On_FTUE_Node_Select,
    // number 2 gives "Intro_Fight2" and "Fight2_Node_Select".
    AddRows({
        {"OnEULA_Accept", "EULA", 1, "0 'Continue'"},
        {"OnFTUE_Intro_Fight1", "FTUE", 2, "0 'Intro_Fight1', 1 'Welcome'"},
        {"OnFTUE_Exercise", "FTUE", 2, "0 'Intro_Fight1', 1 step", Switch::Lessons},
        {"On_FTUE_PIN", "FTUE", 3, "0 step, 1 what", Switch::Lessons},
        {"On_FTUE_Reversal", "FTUE", 2, "0 'Intro_Fight3', 1 what", Switch::Lessons},
        {"On_FTUE_XP_Increase", "FTUE", 2, "0 step, 1 what"},
        {"On_FTUE_Intro_Fight_Complete", "FTUE", 11, "", Shape{"number", SendFightEnd}},
        {"On_Episode2_Available", "FTUE", 2, "0 'Episode2_Available', 1 'Episode2_Available'"},
        {"On_FTUE_LootCase", "FTUE", 2, "0 'Loot' + number, 1 'Drag_Lootcase' + number"},
        {"On_FTUE_Lootcase_Open", "FTUE", 11, "", Shape{"case, item", SendFirstCase}},
        {"On_FTUE_Node_Select", "FTUE", 2, "0 'Intro_Fight' + number, 1 'Fight' + number + '_Node_Select'"},
        {"On_FTUE_Fight_Start", "FTUE", 2, "0 'Intro_Fight' + number, 1 'Fight' + number + '_Start'"},
        {"On_FTUE_Episode1_Complete", "FTUE", 11, "0 part + '_Complete', 1 part + '_Complete'",
         Shape{"rewards", SendFirstEnd}},
        {"On_FTUE_StarterPack", "FTUE", 11, "0 'StarterPack', 1 'Close', 8 @level"},
        {"On_FTUE_Upgrade", "FTUE", 3, "0 step, 1 what, 2 detail"},
        {"On_FTUE_Upgrade_LevelUp", "FTUE", 11,
         "0 'Zaruveroze_Upgrade', 1 'Level_Up', 2 'TRANSPERENT|TIER_1|1', 3 who:info1, 4 other:info1, 10 'Sink'",
         Money{"'1'", "cash"}},
        {"On_FTUE_Tag_Tutorial_Complete", "TAG_FTUE", 26,
         "0 @mode|@eventPlaceShort, 1 @ownTeam, 2 @otherTeam, "
         "6 @xpStatus"},
    });
}
