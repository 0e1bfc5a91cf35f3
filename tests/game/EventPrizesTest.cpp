// The list of an event's prizes: what each place pays.
#include "backend/QV_League.h"
#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "screens/boards/PanelPopupEventRewardsObject.h"
#include "screens/boards/PanelPopupVexholdLeaderboard.h"
#include "screens/boards/PanelPopupVexholdLeaderboardObject.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"

using EventPrizes = GameTest;

static RwdData Pays(int cash, const char* asked)
{
    return {.cond = asked,
            .conditions = *RwdCondition::ParseList(asked),
            .rewards = {{eItemCategory::CURRENCY, 1, 0, cash}},
            .Tag = {}};
}

TEST_F(EventPrizes, LightUpWhereTheyArePaid)
{
    StartGame();
    const std::vector<const char*> lists[] = {{"top;<=;1", "top;<=;3", "top;<=;10"},
                                              {"per;<=;10", "per;<=;50", "top;<=;1", "top;<=;3"},
                                              {"top;<=;1!score;>=;1000", "top;<=;3!score;>=;500", "top;<=;10"}};
    for (const auto& list : lists) {
        const auto event = std::make_shared<EventData>();
        event->league = std::make_shared<QV_League>();
        event->league->SetStatus(QV_LeagueStatus::Completed);
        for (const char* asked : list) event->rankRewards.push_back(Pays(300, asked));
        for (int rank = 1; rank < 13; ++rank) {
            const EventStanding standing{.rank = double(rank), .score = 700.0, .totalEntries = 20};
            const RwdData* paid = event->GetReward(event->rankRewards, standing);
            const auto popup = Popups::Open<PanelPopupEventRewards>(event, standing);
            const RwdData* reward = event->rankRewards.data();
            for (const auto* row : popup->gridRewards->Object().GetAllInChildren<PanelPopupEventRewardsObject>())
                EXPECT_EQ(row->spriteBackground->IsEnabled(), reward++ == paid) << rank << " " << list.front();
            popup->ClosePopup(true);
        }
    }
}

TEST_F(EventPrizes, StandBesideTheirPlacesInTheCage)
{
    StartGame();
    const auto cages = EventManager::Current().GetEvents(eGameMode::VEXHOLD, QV_LeagueStatus::Started);
    ASSERT_FALSE(cages.empty());
    EventData& cage = *cages.front();
    cage.rankRewards = {Pays(900, "top;==;1"), Pays(500, "top;<>;2|3"), Pays(100, "top;<=;10")};
    const auto board = Popups::Open<PanelPopupVexholdLeaderboard>(cages.front());
    const auto rows = board->gridGlobal->Object().GetAllInChildren<PanelPopupVexholdLeaderboardObject>();
    std::vector<int> cash;
    for (const auto* row : rows)
        for (const auto* prize : row->gridRewards->Object().GetAllInChildren<PanelMenuItemObject>())
            cash.push_back(prize->Info()->Value);
    EXPECT_EQ(cash, (std::vector{900, 500, 500, 100, 100, 100, 100, 100, 100, 100}));
}
