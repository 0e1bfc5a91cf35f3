#include "modes/quests/CollectionManager.h"
#include "roster/Happening.h"
#include "screens/MadeUpPlayer.h"
#include "screens/quests/PanelMenuCollection.h"
#include "screens/quests/PanelMenuObjectives.h"
#include "screens/quests/PanelPopupBrandEvent.h"
#include "screens/quests/PanelPopupCollectionUnlocked.h"
#include "screens/quests/PanelPopupDailyQuest.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuCollectionObject;
class PanelMenuCollectionTask;
class PanelMenuTaskObject;
class PanelMenuTriumph;
class PanelMenuTriumphCollectionObject;
class PanelMenuTriumphObject;

void QuestScreens()
{
    ComponentTypes::RegisterListed<PanelMenuCollectionObject, PanelMenuCollectionTask, PanelMenuTaskObject,
                                   PanelMenuTriumph, PanelMenuTriumphCollectionObject, PanelMenuTriumphObject>();
    MenuScreens::List<PanelMenuObjectives>({.state = UIManager::MenuState::OBJECTIVES, .freeBelowBar = 0.0f});
    MenuScreens::List<PanelMenuCollection>({.state = UIManager::MenuState::COLLECTION});
    Popups::List<PanelPopupBrandEvent>([] {
        MadeUpPlayer();
        Popups::Open<PanelPopupBrandEvent>(std::vector{eShowType::TORVEL, eShowType::SKELDA});
    });
    Popups::List<PanelPopupCollectionUnlocked>([] {
        MadeUpPlayer();
        CollectionManager::Current().Begin();
        PanelPopupCollectionUnlocked::ShowCollectionUnlocked(0);
    });
    Popups::List<PanelPopupDailyQuest>([] {
        MadeUpPlayer();
        DailyQuestManager::Current().Begin();
        DailyQuestManager::Current().GiveBeginnerQuest();
        Happening::OnDone({.type = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE});
        Popups::Open<PanelPopupDailyQuest>(eQuestType::DAILY_QUEST);
    });
}
