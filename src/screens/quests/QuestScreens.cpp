#include "modes/quests/QuestCallbackManager.h"
#include "screens/MadeUpPlayer.h"
#include "screens/quests/PanelPopupDailyQuest.h"
#include "ui/framework/Popups.h"

class PanelMenuTaskObject;

void QuestScreens()
{
    ComponentTypes::RegisterListed<PanelMenuTaskObject>();
    Popups::List<PanelPopupDailyQuest>([] {
        MadeUpPlayer();
        DailyQuestManager::Current().Begin();
        DailyQuestManager::Current().GiveBeginnerQuest();
        QuestCallbackManager::OnHappening({.type = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE});
        Popups::Open<PanelPopupDailyQuest>();
    });
}
