/*
 * Supplies the popups about boards and rewards with invented data, so that each can be opened
 * without a real event or a server. `BoardsScreens` registers the row components and lists an
 * opening function for each popup. These functions build just the fields that their popup is to
 * show, with values chosen to cover different looks of a row.
 */
#include "backend/QV_GameScores.h"
#include "items/kinds/ePasses.h"
#include "items/tables/Collectables.h"
#include "screens/MadeUpPlayer.h"
#include "screens/boards/PanelPopupEventSponsorRewards.h"
#include "screens/boards/PanelPopupLeaderboard.h"
#include "screens/boards/PanelPopupVexholdLeaderboard.h"
#include "ui/framework/popups/Popups.h"

// Declarations suffice for these two, since they serve only as template arguments below.
class PanelPopupLeaderboardObject;
class PanelPopupVexholdLeaderboardObject;

static void ShowBoard()
{
    QV_GameScores scores;
    // The scores fall with the rank: 12,000, then 6,000, 4,000, 3,000 and so on down to 1,000.
    for (int rank = 1; rank <= 12; ++rank)
        scores.global.push_back({.name = "Somebody", .score = 12'000.0 / rank, .rank = rank});
    // Index 3 is rank 4, with 3,000 points.
    scores.global[3].delta = 0; // only the player's own row has a `delta`
    std::vector<LeaderboardPlayer> players = LeaderboardPlayer::Of(scores);
    // Static, because the players store a pointer to it, which must stay valid after this function
    // has returned.
    static Title title;
    title.m_eTitle = static_cast<eTitle>(1);
    // The entries mix the extras: index 1 has a title, a tag and both passes, index 2 only a tag,
    // index 3 a title and the VIP pass but no tag. The rest stay plain.
    players[1].eCurrTitle = players[3].eCurrTitle = &title;
    players[1].ClanTag = players[2].ClanTag = "OAK";
    players[1].VipPass = players[3].VipPass = eSubscriptionVipPassType::VIP_PASS_BASIC;
    players[1].SeasonPass = true;
    Popups::Open<PanelPopupLeaderboard>("Open Ring", players);
}

static void ShowEventRewards()
{
    MadeUpPlayer();
    auto event = std::make_shared<EventData>();
    event->league = std::make_shared<QV_League>();
    event->league->name = "Open Ring";
    event->score = 700.0;
    // Fits the score of 700: the reward at index 0 needs 500 and is reached, so the popup
    // highlights index 1, which needs 1500.
    event->progressRewardIndex = 0;
    const std::vector<RewardItem> prizes{{eItemCategory::CURRENCY, 1, 0, 300},
                                         {eItemCategory::HEAL_REVIVE_KIT, 1, 0, 2}};
    // The result of `ParseList` is dereferenced unchecked, so these texts must be valid
    // conditions.
    for (const char* asked : {"score;>=;500", "score;>=;1500", "score;>=;4000"})
        event->progressRewards.push_back(
            {.cond = asked, .conditions = *RwdCondition::ParseList(asked), .rewards = prizes, .Tag = {}});
    for (const char* asked : {"top;<=;1", "top;<=;5", "top;<=;10"})
        event->rankRewards.push_back(
            {.cond = asked, .conditions = *RwdCondition::ParseList(asked), .rewards = prizes, .Tag = {}});
    // Rank 4 misses the first limit of 1 and falls within the second, 5.
    Popups::Open<PanelPopupEventRewards>(event, EventStanding{.rank = 4.0, .totalEntries = 21});
}

static void ShowSponsorsRewards()
{
    MadeUpPlayer();
    auto event = std::make_shared<EventData>();
    event->league = std::make_shared<QV_League>();
    event->league->name = "Iron Kettle Cup";
    event->score = 300.0;
    // Raised before each use, so the three prizes get 1, 2 and 3 and differ from one another.
    int number = 0;
    for (const char* asked : {"top;<=;1", "top;<=;3", "top;<=;10"})
        event->rankRewards.push_back({.cond = asked,
                                      .conditions = *RwdCondition::ParseList(asked),
                                      .rewards = {{eItemCategory::SPONSORED_EV_ITEM, 1, ++number, 1}},
                                      .Tag = {}});
    // Rank 2 lies between the first limit, 1, and the second, 3.
    Popups::Open<PanelPopupEventSponsorRewards>(event, EventStanding{.rank = 2.0, .totalEntries = 21});
}

void BoardsScreens()
{
    ComponentTypes::RegisterListed<PanelPopupEventRewardsObject, PanelPopupEventSponsorRewardsObject,
                                   PanelPopupLeaderboardObject, PanelPopupVexholdLeaderboardObject>();
    Popups::List<PanelPopupEventRewards>(ShowEventRewards);
    Popups::List<PanelPopupEventSponsorRewards>(ShowSponsorsRewards);
    Popups::List<PanelPopupLeaderboard>(ShowBoard);
    // This popup gets an event with nothing but a league name.
    Popups::List<PanelPopupVexholdLeaderboard>([] {
        auto event = std::make_shared<EventData>();
        event->league = std::make_shared<QV_League>();
        event->league->name = "Vexhold";
        Popups::Open<PanelPopupVexholdLeaderboard>(event);
    });
}
