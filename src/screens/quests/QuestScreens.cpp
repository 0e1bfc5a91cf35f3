#include "modes/quests/QuestCallbackManager.h"
#include "screens/MadeUpPlayer.h"
#include "screens/quests/PanelMenuCollection.h"
#include "screens/quests/PanelMenuObjectives.h"
#include "screens/quests/PanelPopupBrandEvent.h"
#include "screens/quests/PanelPopupDailyQuest.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuTaskObject;

void QuestScreens()
{
    ComponentTypes::RegisterListed<PanelMenuTaskObject>();
    MenuScreens::List<PanelMenuObjectives>({.state = UIManager::MenuState::OBJECTIVES});
    MenuScreens::List<PanelMenuCollection>({.state = UIManager::MenuState::COLLECTION});
    Popups::List<PanelPopupBrandEvent>([] {
        MadeUpPlayer();
        Popups::Open<PanelPopupBrandEvent>(std::vector{eShowType::TORVEL, eShowType::SKELDA});
    });
    Popups::List<PanelPopupDailyQuest>([] {
        MadeUpPlayer();
        DailyQuestManager::Current().Begin();
        DailyQuestManager::Current().GiveBeginnerQuest();
        QuestCallbackManager::OnHappening({.type = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE});
        Popups::Open<PanelPopupDailyQuest>(eQuestType::DAILY_QUEST);
    });
}
