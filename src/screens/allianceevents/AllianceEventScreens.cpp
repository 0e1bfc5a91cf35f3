/*
 * Makes the screens for alliance events known to the menu. `AllianceEventScreens` registers the
 * component types, then lists one screen and three popups. Each popup is listed together with a
 * function that opens it with made-up data, so it can be shown without a running event or an
 * answer from the servers.
 */
#include "backend/clans/QV_Clan.h"
#include "engine/data/Texts.h"
#include "screens/allianceevents/PanelPopupAlliancePlayerBonus.h"
#include "screens/allianceevents/PanelPopupAllianceSeasonLeaderboard.h"
#include "screens/allianceevents/PanelPopupBattlegroupUserStats.h"
#include "social/events/BattleGroupData.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

// Declarations are enough for the registration below, so these classes' headers aren't included
// here.
class PanelMenuAllianceEvents;
class PanelMenuAllianceEventsObject;
class PanelMenuAllianceSeasonCompleteObject;
class PanelMenuAllianceSeasonObject;
class PanelMenuAllianceSeasonPodium;
class PanelMenuBattleGroupHistoryObject;
class PanelMenuBattleGroupSelect;
class PanelMenuBattleGroupSelectObject;
class PanelMenuMapSelectObject;
class PanelMenuNodeSelectGroupObject;

// Opens the season's leaderboard with three leading alliances and the player's own further down.
static void ShowSeasonOver()
{
    QV_GameScores board;
    int64_t rank = 0;
    // The initializers run in order, so the score uses the rank before it is raised: the alliances
    // get ranks 1, 2 and 3 with 9000, 7750 and 6500 points.
    for (const char* name : {"Oak Street Wrestlers", "The Night Shift", "Harbour Hammers"})
        board.global.push_back({.name = name, .score = 9000.0 - 1250.0 * static_cast<double>(rank), .rank = ++rank});
    // The player's alliance stands apart from the leaders, since rank 12 isn't among the three.
    board.you = QV_GameScore{.name = "Your alliance", .clanId = "own", .score = 420.0, .rank = 12};
    Popups::Open<PanelPopupAllianceSeasonLeaderboard>("Winter Season", board);
}

// Opens the statistics of a group with two members who differ in points, in the size of their
// teams and in the items they used, with none for one of them.
static void ShowGroup()
{
    constexpr int items = 20;
    BattleGroupData group;
    group.id = 0;
    PlayerSummaryData titan;
    titan.m_health = 1.0f;
    group.userStatsData["Anna"] = {.Points = 1250.0, .CharacterList = {titan, titan}, .ItemUsageCount = 3};
    group.userStatsData["Ben"] = {.Points = 90.0, .CharacterList = {titan}, .ItemUsageCount = 0};
    Popups::Open<PanelPopupBattlegroupUserStats>(group, items);
}

// Lists everything in one call. A new screen or popup of this folder must be added here as well.
void AllianceEventScreens()
{
    ComponentTypes::RegisterListed<PanelMenuAllianceEvents, PanelMenuAllianceEventsObject,
                                   PanelMenuAllianceSeasonObject, PanelMenuAllianceSeasonPodium,
                                   PanelMenuAllianceSeasonCompleteObject>();
    ComponentTypes::RegisterListed<PanelMenuMapSelectObject, PanelMenuBattleGroupSelectObject,
                                   PanelMenuBattleGroupHistoryObject, PanelMenuNodeSelectGroupObject,
                                   PanelMenuBattlegroupStatObject>();
    MenuScreens::List<PanelMenuBattleGroupSelect>({});
    Popups::List<PanelPopupAllianceSeasonLeaderboard>(ShowSeasonOver);
    Popups::List<PanelPopupBattlegroupUserStats>(ShowGroup);
    // The text is fetched inside the function, so it is read when the popup opens and not already
    // when it is listed.
    Popups::List<PanelPopupAlliancePlayerBonus>([] {
        Popups::Open<PanelPopupAlliancePlayerBonus>(
            PanelPopupAlliancePlayerBonus::Bonus{.info = Texts::Get("k_POP_AL_PBONUS_INFO"),
                                                 .completions = 5,
                                                 .points = 20,
                                                 .difficulty = "Hard",
                                                 .difficultyCompletions = 2,
                                                 .stronger = 12.0f});
    });
}
