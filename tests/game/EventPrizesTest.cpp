// What an event pays for places, in the list that players read.
#include "backend/QV_League.h"
#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "modes/events/EventData.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "screens/boards/PanelPopupEventRewardsObject.h"
#include "ui/framework/popups/Popups.h"

using EventPrizes = GameTest;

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
        for (const char* asked : list)
            event->rankRewards.push_back({.cond = asked,
                                          .conditions = *RwdCondition::ParseList(asked),
                                          .rewards = {{eItemCategory::CURRENCY, 1, 0, 300}},
                                          .Tag = {}});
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
