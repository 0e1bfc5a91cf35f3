#include "fight/episodes/NodeFight.h"
#include "game/GameManager.h"
#include "player/passes/BeltBonusList.h"
#include "screens/nodemap/PanelPopupBeltBonus.h"
#include "screens/nodemap/PanelPopupNodeChoice.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/Popups.h"

class PanelMenuEpisodeSelect;
class PanelMenuEpisodeSelectObject;
class PanelMenuNarration;
class PanelMenuNodeSelect;
class PanelMenuNodeSelectBadgeObject;
class PanelMenuNodeSelectBeltObject;
class PanelMenuNodeSelectBoxObject;
class PanelMenuNodeSelectLineObject;
class PanelMenuNodeSelectObject;
class PanelMenuNodeSelectRivalObject;

static void ShowChoice()
{
    static NodeFight left, right;
    left.m_opponentList = {{.m_eName = eCharacterNames::Titan, .m_eRarityType = eRarity::STAR_1}};
    right.m_opponentList = {{.m_eName = eCharacterNames::Granite, .m_eRarityType = eRarity::STAR_1}};
    Popups::Open<PanelPopupNodeChoice>(eGameMode::STORY_MODE, eDifficulty::EASY, left, right);
}

void NodemapScreens()
{
    constexpr int64_t hour = 3600;
    ComponentTypes::RegisterListed<PanelMenuEpisodeSelectObject, PanelMenuNodeSelectBadgeObject,
                                   PanelMenuNodeSelectBeltObject, PanelMenuNodeSelectBoxObject,
                                   PanelMenuNodeSelectLineObject, PanelMenuNodeSelectObject,
                                   PanelMenuNodeSelectRivalObject>();
    MenuScreens::List<PanelMenuEpisodeSelect>({});
    MenuScreens::List<PanelMenuNarration>({});
    MenuScreens::List<PanelMenuNodeSelect>({});
    Popups::List<PanelPopupBeltBonus>([] {
        Popups::Open<PanelPopupBeltBonus>(
            BeltBonus{eBeltTypes::STORY, 1.5f, {.m_TimeInSeconds = GameManager::TimeInSeconds() + hour}});
    });
    Popups::List<PanelPopupNodeChoice>(ShowChoice);
}
