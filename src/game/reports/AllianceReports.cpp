// The player's actions in an alliance, and changes of the player's membership.
#include "backend/QV_League.h"
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/kinds/eEnergyMode.h"
#include "modes/events/EventData.h"
#include "player/PlayerData.h"
#include "services/analytics/ReportCatalogue.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/AllianceSeason.h"

#include <fmt/format.h>

using namespace Reports;
using Backend = QV_AsyncMultiplayer;

static std::string RoleText(ClanRole role)
{
    return role == ClanRole::owner       ? "CHAIRMAN"
           : role == ClanRole::co_leader ? "GENERAL MANAGER"
           : role == ClanRole::member    ? "SUPERSTAR"
                                         : "";
}

/// The player's rank and points in the running season of alliances; "NA" and `withoutPoints` if there are none.
static std::pair<std::string, std::string> Standing(const char* withoutPoints)
{
    const auto season = AllianceSeason::activeSeason();
    const bool isRunning = season && season->Status() == QV_LeagueStatus::Started && season->score > 0.0;
    if (!isRunning) return {"NA", withoutPoints};
    return {season->rank > 0.0 ? Text::Exact(season->rank) : "NA", Text::Exact(season->score)};
}

/// stands for a field that is empty in this report, but not in similar ones
constexpr const char* nothing = "-";

/// Sends a report that begins with the alliance and the player's standing in it, unless the report's row in the
/// catalogue fills these fields otherwise.
static void SendOfAlliance(const Report& report)
{
    const auto own = AllianceManager::MyClan();
    const Value* other = report.Find("clan");
    const QV_Clan* clan = own ? own.get() : other ? other->As<QV_Clan>() : nullptr;
    const auto [rank, points] = Standing("0");
    std::vector<std::string> preset(12);
    if (clan) {
        preset[0] = WithoutSemicolons(clan->name);
        preset[1] = WithoutSemicolons(clan->tag);
        preset[2] = std::to_string(clan->memberCount);
        preset[3] = WithoutSemicolons(clan->country);
        preset[4] = EnumText(clan->privacy);
        preset[11] = clan->creationTime.ToText("yyyy/MM/dd");
    }
    preset[5] = std::to_string(PlayerData::Level());
    preset[6] = "0";
    preset[7] = std::to_string(PlayerData::Current().m_XpLevels.m_CurrentXp);
    preset[8] = QVA::GetEneryLevel(eEnergyMode::ALLIANCE_EVENTS);
    preset[9] = rank;
    preset[10] = points;
    QVAEvent event = report.event;
    for (size_t i = 0; i < preset.size(); ++i)
        if (event.fields[i].empty()) event.fields[i] = preset[i];
    for (std::string& field : event.fields)
        if (field == nothing) field.clear();
    event.Send();
}

void AllianceReports()
{
    constexpr Shape ofAlliance{"", SendOfAlliance};
    AddValue("seasonRank", [] { return Standing("NA").first; });
    AddValue("seasonPoints", [] { return Standing("NA").second; });
    AddValue("allianceRole",
             [] { return Backend::IsInitialized() ? RoleText(Backend::Instance()->player->clanRole) : ""; });
    AddValue("membership", [] { return std::string(AllianceManager::MyClan() ? "Active_alliance" : "No_Alliance"); });
    AddWriterOf("role", [](const Value& role) { return RoleText(static_cast<ClanRole>(role.Number())); });
    AddWriter<QV_Clan>("clanName", [](const QV_Clan& clan) { return WithoutSemicolons(clan.name); });
    AddWriter<QV_Clan>("clanTag", [](const QV_Clan& clan) { return WithoutSemicolons(clan.tag); });
    AddWriter<QV_Clan>("members", [](const QV_Clan& clan) { return std::to_string(clan.memberCount); });
    AddWriter<QV_Clan>("country", [](const QV_Clan& clan) { return WithoutSemicolons(clan.country); });
    AddWriter<QV_Clan>("privacy", [](const QV_Clan& clan) { return EnumText(clan.privacy); });
    AddRows({
        {"OnAllianceUnlocked", "Alliance_Unlocked", 26, "0 '0'"},
        {"Alliance_Menu", "Alliance_Menu", 26, "0 tab"},
        {"Alliance_Info_Search", "Alliance_info_Search", 26,
         "0 clan:clanName, 1 clan:clanTag, 2 clan:members, 3 clan:country, 4 clan:privacy, 9 '-', 10 '-', 11 '-', "
         "20 @membership",
         ofAlliance},
        {"Alliance_Create", "Alliance_Create", 26, "2 '-', 9 '-', 10 '-', 11 '-', 25 'Sink'",
         Money{"#currency", "price"}, ofAlliance},
        {"Alliance_Search_Join", "Alliance_Search_Join", 26,
         "0 name, 1 tag, 2 members, 3 country, 4 privacy, 9 '-', 10 '-', 11 '-'", ofAlliance},
        {"Alliance_Join", "Alliance_Join", 26, "", ofAlliance},
        {"Alliance_Edit", "Alliance_Edit", 26, "14 @seasonRank, 15 @seasonPoints", ofAlliance},
        {"Alliance_Dissolve", "Alliance_Dissolve", 26, "14 @seasonRank, 15 @seasonPoints", ofAlliance},
        {"Alliance_Leave", "Alliance_Leave", 26, "14 @seasonRank, 15 @seasonPoints, 16 @allianceRole", ofAlliance},
        {"Alliance_Leaderboard", "Alliance_Leaderboard", 26, "14 @seasonRank, 15 @seasonPoints, 16 @allianceRole",
         ofAlliance},
        {"Alliance_Player_Kick", "Alliance_Player_Kick", 26,
         "0 name, 1 '-', 2 '-', 3 '-', 4 '-', 11 '-', 14 @seasonRank, 15 @seasonPoints, 16 @allianceRole", ofAlliance},
        {"Alliance_Join_Request", "Alliance_Join_Request", 26,
         "0 ' ', 1 '-', 14 @seasonRank, 15 @seasonPoints, 16 @allianceRole, 17 clan:clanTag, 18 'NA', "
         "19 '0', 20 @membership",
         ofAlliance},
        {"Alliance_Invite", "Alliance_Invite", 26,
         "14 @seasonRank, 15 @seasonPoints, 16 @allianceRole, 17 tag, 20 @membership", ofAlliance},
        {"Alliance_Member_VP", "Alliance_Member_VP", 26, "14 best, 15 rating, 16 wrestlers, 18 level", ofAlliance},
        {"Alliance_Member_Gift", "Alliance_Member_Gift", 26, "14 item:quantity, 15 count, 18 level, 25 'Sink'",
         Money{"#currency", "price"}, ofAlliance},
        {"Alliance_PDT", "Alliance_PDT", 26, "14 @seasonRank, 15 @seasonPoints, 16 before:role, 17 now:role, 18 action",
         ofAlliance},
    });
}
