#include "modes/story/StoryModeProgressionData.h"
#include "roster/Warehouse.h"
#include "screens/story/PanelPopupEpisodeUnlocked.h"
#include "screens/story/PanelPopupRivalChoice.h"
#include "screens/story/PanelPopupRivalInfo.h"
#include "screens/story/PanelPopupSeasonRewards.h"
#include "screens/story/PanelPopupSurpriseFight.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuStory;
class PanelMenuStoryModeObject;
class PanelMenuStoryModeSeasonDataObject;
class PanelMenuStoryModeSeasonObject;
class PanelPopupRivalChoiceObject;
class PanelPopupSeasonRewardsObject;

static void ShowSeasonRewards()
{
    const auto tour = std::make_shared<SeasonDataList>();
    const Reward money({{eItemCategory::CURRENCY, 1, 0, 250}, {eItemCategory::XP, 0, 0, 40}});
    for (int i = 0; i < 2; ++i) {
        tour->m_seasons.push_back(std::make_shared<SeasonData>());
        tour->m_seasons.back()->m_completionReward = money;
    }
    tour->m_completionReward = tour->m_completionReward100 = money;
    Popups::Open<PanelPopupSeasonRewards>("Around the world", StoryModeProgressionData(0, tour));
}

void StoryScreens()
{
    static const SquadInfo titan{.ID = eCharacterNames::Titan, .Rarity = eRarity::STAR_3},
        granite{.ID = eCharacterNames::Granite, .Rarity = eRarity::STAR_3};
    ComponentTypes::RegisterListed<PanelMenuStoryModeObject, PanelMenuStoryModeSeasonObject,
                                   PanelMenuStoryModeSeasonDataObject, PanelPopupRivalChoiceObject,
                                   PanelPopupSeasonRewardsObject>();
    MenuScreens::List<PanelMenuStory>({.state = UIManager::MenuState::STORY});
    Popups::List<PanelPopupEpisodeUnlocked>([] { Popups::Open<PanelPopupEpisodeUnlocked>(1); });
    Popups::List<PanelPopupRivalChoice>([] { Popups::Open<PanelPopupRivalChoice>(std::vector{titan, granite}); });
    Popups::List<PanelPopupRivalInfo>([] { Popups::Open<PanelPopupRivalInfo>(titan, false); });
    Popups::List<PanelPopupSeasonRewards>(ShowSeasonRewards);
    Popups::List<PanelPopupSurpriseFight>([] {
        Popups::Open<PanelPopupSurpriseFight>(
            *Warehouse::Current().m_CharMasterCollection.MakeCharacter(titan.ID, titan.Rarity));
    });
}
