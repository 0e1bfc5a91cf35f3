// Matches against other players' teams: one against one, and versus events between teams.
#include "backend/QV_League.h"
#include "backend/QV_LeagueGroup.h"
#include "engine/data/Text.h"
#include "fight/episodes/NodeFight.h"
#include "game/GameManager.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/FightFields.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/RewardShapes.h"
#include "items/tables/Boosts.h"
#include "modes/events/EventData.h"
#include "modes/versus/Opponent.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/PlayerProgressionData.h"

#include <fmt/format.h>

using namespace Reports;

static const EventData* TagEventPlayed() { return VersusMode::Current().ModeEvent.get(); }

// --- The player's standing

/// For example "Duel_0|old|3": the event, the group whose rewards the player gets, and the number of fighters on each
/// side.
static std::string TagHeadOf(const EventData& event)
{
    return event.league ? fmt::format("{}|{}|{}", event.league->id, event.group, TagEvent(event).Slots) : "";
}

static std::string VersusHead()
{
    const EventData* event = TagEventPlayed();
    return event ? TagHeadOf(*event) : VersusMode::Current().Mode == eVersusMode::SINGLE ? "1V1" : "";
}

static std::string VersusFight()
{
    return TagEventPlayed() ? fmt::format("{}|{}", VersusHead(), QVA::versusFights.tag) : VersusHead();
}

/// The longest row of wins, the numbers of wins and defeats, and their sum.
static std::string StatsText(int best, int won, int lost)
{
    return fmt::format("{}|{}|{}|{}", best, won, lost, won + lost);
}

static std::string StatsIn(const EventData& event)
{
    const auto& records = PlayerProgressionData::Current().m_PvPProgressionData.m_EventSpecificDataHandler;
    const EventSpecificData* record = records.GetEventSpecificData(event.league->id);
    return record ? StatsText(record->m_BestWinSteak, record->m_WinCount, record->m_LoseCount) : StatsText(0, 0, 0);
}

static std::string MatchStats()
{
    if (TagEventPlayed()) return StatsIn(*TagEventPlayed());
    const PvPStatsData::Record& single = PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Single;
    return StatsText(single.HighestWinstreak, single.WinCount, single.LoseCount);
}

static std::string VersusBoost()
{
    const VersusBoostBase* boost = PlayerData::Current().m_inventory->GetActiveVersusBoost();
    return boost && TagEventPlayed() ? fmt::format("{}|{}|{}", EnumText(boost->m_eVSBoostID),
                                                   Text::Exact(boost->m_Param1), Text::Exact(boost->m_ActiveDuration))
                                     : "";
}

/// The boost at the beginning of the fight: the number of its kind, its factor, and its duration in seconds, such as
/// "L2|1.50|3600".
static std::string VersusBoostAtStart()
{
    const VersusBoostBase* boost = PlayerData::Current().m_inventory->GetActiveVersusBoost();
    return boost && TagEventPlayed() ? fmt::format("L{}|{:.2f}|{}", static_cast<int>(boost->m_eVSBoostID),
                                                   boost->Factor(), static_cast<int>(boost->m_ActiveDuration))
                                     : "";
}

// --- The fighters

constexpr size_t mostInTeam = 3;

static std::string Infos(const QVA::Fighters& team, const char* between)
{
    std::vector<std::string> texts;
    for (size_t i = 0; i < std::min(team.size(), mostInTeam); ++i) texts.push_back(QVA::GetCharacterInfo1(team[i]));
    return Text::Join(texts, between);
}

/// The fighters of a team, always in three fields.
static std::string FieldsOf(QVA::Fighters team)
{
    team.resize(mostInTeam);
    return Infos(team, ";");
}

static std::string ResultOf(const CharacterDetails& who)
{
    const std::string gender = who.m_IsMale ? "Male" : "Female", rating = Text::Exact(who.m_CharRatingClassBonus);
    if (TagEventPlayed())
        return fmt::format("{}|{}|{}|{}|{}", EnumText(who.m_eNames), EnumText(who.m_characterRarity), who.m_currentRank,
                           rating, gender);
    return fmt::format("{}|{}|{}|{}|{}|{}|{}", EnumText(who.m_eNames), EnumText(who.m_characterRarity), rating,
                       who.m_currentRank, who.m_currentLevel, gender, EnumText(who.m_characterColors));
}

/// The results of the team's members. For team matches there are always three, even if fewer members fight.
template <int player> static std::string Results()
{
    std::vector<std::string> texts;
    for (const CharacterDetails* who : QVA::FightersOf(player)) texts.push_back(ResultOf(*who));
    texts.resize(TagEventPlayed() ? mostInTeam : 1);
    return Text::Join(texts, "||");
}

// --- Rules for the team

static std::string LetterOf(eRarity rarity)
{
    using enum eRarity;
    const std::pair<eRarity, const char*> letters[] = {{STAR_2, "2"}, {STAR_3, "3"}, {STAR_4, "4"}, {HERO, "H"},
                                                       {STAR_5, "5"}, {STAR_6, "6"}, {STAR_7, "7"}, {RISING_STAR, "R"}};
    for (const auto& [each, letter] : letters)
        if (each == rarity) return letter;
    return "1";
}

static std::string RaritiesOf(const EventData& event)
{
    std::vector<std::string> letters;
    for (const eRarity rarity : event.modeData.entry.rarityList) letters.push_back(LetterOf(rarity));
    return letters.empty() ? "1|2|3|H|4|5" : Text::Join(letters, "|");
}

// --- Its end

static void SendVersusEnd(const Report& report)
{
    const bool isWon = report.Find("isWon")->IsTrue();
    const NodeFight* fight = NodeFight::Current();
    const QVA::Items rewards = isWon && fight ? fight->m_reward.m_ItemList : QVA::Items();
    const float seconds = GameManager::m_instance->m_fightTime;
    const char* result = QVA::ResultOfFight(isWon);
    if (TagEventPlayed()) {
        const int points = isWon ? VersusMode::Current().ModePoints : 0;
        Record("OnPVP_FightEnd", {{"rewards", rewards}, {"seconds", seconds}, {"result", result}, {"points", points}});
        return;
    }
    if (isWon) Record("OnPVP1_FightRewards", {{"rewards", rewards}});
    Record("OnPVP1_FightEnd", {{"rewards", rewards}, {"seconds", seconds}, {"result", result}});
}

/// Reports the rewards of a match of one against one, but only the kinds that it can bring.
static void SendSingleRewards(const Report& report)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    RewardShapes::SendList(report.event, "Reward_Others", QVA::GetParamList_RewardOthers_1v1(rewards));
    RewardShapes::SendList(report.event, "Level_Up_Rewards", QVA::GetParamList_RewardLvlUp(rewards));
}

void VersusReports()
{
    AddValue("versus", [] { return std::string(TagEventPlayed() ? "PvP" : "PvP1"); });
    AddValue("versusHead", VersusHead);
    AddValue("versusFight", VersusFight);
    AddValue("matchStats", MatchStats);
    AddValue("versusBoost", VersusBoost);
    AddValue("versusBoostAtStart", VersusBoostAtStart);
    AddValue("versusTeam", [] { return Infos(QVA::FightersOf(1), "||"); });
    AddValue("versusOpponents", [] { return Infos(QVA::FightersOf(2), "||"); });
    AddValue("versusResults", Results<1>);
    AddValue("versusOpposingResults", Results<2>);
    AddValue("isDeathSquad", [] {
        return std::string(TagEventPlayed() && VersusMode::Current().EventRecord().m_IsDeathSquad == 1 ? "Yes" : "NO");
    });
    AddValue("eventRespect", [] { return std::to_string(VersusMode::Current().EventRecord().m_RepectPoints); });
    AddValue("versusResultHead", [] {
        const EventData* event = TagEventPlayed();
        if (!event || !event->league) return std::string("1v1");
        const auto& group = event->league->groupInfo;
        const std::string head =
            fmt::format("{}|{}|{}|{}|{}", event->league->id, event->group, group ? group->id : "-1",
                        TagEvent(*event).Slots == 2 ? "2v2" : "3v3", QVA::versusFights.tag);
        return event->m_isTeamSelect ? head + "|" + QVA::GetTeamSelectString() : head;
    });
    AddWriter<EventData>("tagHead", TagHeadOf);
    AddWriter<EventData>("matchStats", StatsIn);
    AddWriter<EventData>("rarities", RaritiesOf);
    AddWriter<CharacterDetails::Squad>(
        "infos", [](const CharacterDetails::Squad& team) { return FieldsOf({team.begin(), team.end()}); });
    AddWriter<Opponent>("infos", [](const Opponent& opponent) {
        QVA::Fighters team;
        for (const OpponentData& member : opponent.Team) team.push_back(member.m_characterDetails.get());
        return FieldsOf(team);
    });
    AddRows({
        {"OnPVP1_Enter", "PvP1_Enter", 11, "0 '1V1', 6 @xpStatus", Switch::None},
        {"OnPVP_Toll", "PvP_Toll", 11, "0 event:tagHead, 1 'YES', 2 event:rarities, 6 @xpStatus, 10 'Sink'",
         Money{"#currency", "amount"}},
        {"OnPVP_Enter", "PvP_Enter", 11, "0 event:tagHead, 2 event:rarities, 6 @xpStatus"},
        {"OnPVP_Add_Superstar", "=@versus+'_Add_Superstar'", 11, "0 @versusHead, 1 team:infos, 6 @xpStatus"},
        {"OnPvP_Superstar_Recharge", "=@versus+'_Superstar_Recharge'", 11,
         "0 @versusHead, 1 who:info1, 2 seconds, 6 @xpStatus, 10 'Sink'", Money{"#currency", "amount"}},
        {"OnPVP_FindMatch", "=@versus+'_Find_Match'+isAgain?_Again:", 11,
         "0 @versusFight, 1 team:infos, 4 @matchStats, 6 @xpStatus, 7 opponent:infos, 10 'Sink'",
         Money{"#currency", "amount"}},
        {"OnPVP_FightStart", "=@versus+'_Fight_Start'", 11,
         "0 @versusFight, 1 @versusTeam, 2 @versusOpponents, 3 @isDeathSquad, 4 @behaviours, 5 @difficulties, "
         "6 @xpStatus, 7 @boosts, 8 @versusBoostAtStart"},
        {"OnVersusEnded", "", 0, "", Shape{"isWon", SendVersusEnd}},
        {"OnPVP1_FightRewards", "PvP1_Fight_", 1, "0 '1V1'", Shape{"rewards", SendSingleRewards}},
        {"OnPVP1_FightEnd", "PvP1_Fight_End", 19,
         "0 @versusResultHead, 1 @versusResults, 2 @versusOpposingResults, 3 seconds, 4 result, 5 @matchStats, "
         "6 rewards:xpStatus, 18 result:winBy",
         RewardShapes::forEachCurrency},
        {"OnPVP_FightEnd", "PvP_Fight_End", 19,
         "0 @versusResultHead, 1 @versusResults, 2 @versusOpposingResults, 3 seconds, 4 result, 5 @matchStats, "
         "6 rewards:xpStatus, 7 @versusBoost, 8 points, 9 @eventRespect, 18 result:winBy",
         RewardShapes::forEachCurrency},
    });
}
