#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/episodes/EpisodeNode.h"
#include "game/GameManager.h"
#include "player/passes/BeltBonusList.h"
#include "roster/Warehouse.h"
#include "screens/nodemap/popups/PanelPopUpEnhancementChoices.h"
#include "screens/nodemap/popups/PanelPopupAbilityEnhancement.h"
#include "screens/nodemap/popups/PanelPopupAbilityNode.h"
#include "screens/nodemap/popups/PanelPopupBeltBonus.h"
#include "screens/nodemap/popups/PanelPopupBoxReward.h"
#include "screens/nodemap/popups/PanelPopupNodeChoice.h"
#include "screens/nodemap/popups/PanelPopupNodePlayers.h"
#include "screens/nodemap/popups/PanelPopupWinCondition.h"
#include "social/events/CooperativeTargets.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuEpisodeSelect;
class PanelMenuEpisodeSelectObject;
class PanelMenuNarration;
class PanelMenuNodeSelect;
class PanelMenuNodeSelectBeltObject;
class PanelMenuNodeSelectBoxObject;
class PanelMenuNodeSelectLineObject;
class PanelMenuNodeSelectObject;
class PanelMenuNodeSelectObjectRequirement;
class PanelMenuNodeSelectRivalObject;
class PanelMenuNodeSelectShardObject;
class PanelMenuSquadGiantObject;
class PanelPopUpEnhancementChoicesObject;
class PanelPopupNodePlayerObject;

static std::shared_ptr<EpisodeNode> NodeWithChoices()
{
    using enum eEnhancementType;
    const auto node = std::make_shared<EpisodeNode>();
    node->m_EnhancementChoices = {{ENHANCE_GAMEPLAY_DAMAGE_SIGNATURE, 1.25f},
                                  {ENHANCE_GAMEPLAY_DAMAGE_SIGNATURE, 0.5f, eEnhancementPlayer::AI}};
    node->m_UserChosenEnhancement = node->m_EnhancementChoices.front();
    return node;
}

static void ShowNodeChoice()
{
    static NodeFight left, right;
    left.m_opponentList = {{.m_eName = eCharacterNames::Titan, .m_eRarityType = eRarity::STAR_1}};
    right.m_matchType = eMatchType::NoDQ;
    right.m_opponentList = {{.m_eName = eCharacterNames::Granite, .m_eRarityType = eRarity::STAR_1}};
    Popups::Open<PanelPopupNodeChoice>(eGameMode::STORY_MODE, eDifficulty::EASY, 0, left, right);
}

void NodemapScreens()
{
    constexpr int64_t hour = 3600;
    ComponentTypes::RegisterListed<
        PanelMenuEpisodeSelectObject, PanelMenuNodeSelectBeltObject, PanelMenuNodeSelectBoxObject,
        PanelMenuNodeSelectLineObject, PanelMenuNodeSelectObject, PanelMenuNodeSelectObjectRequirement,
        PanelMenuNodeSelectRivalObject, PanelMenuNodeSelectShardObject, PanelMenuSquadGiantObject,
        PanelPopUpEnhancementChoicesObject, PanelPopupNodePlayerObject>();
    MenuScreens::List<PanelMenuEpisodeSelect>({.isMadeWithMenu = true});
    MenuScreens::List<PanelMenuNarration>({.isMadeWithMenu = true});
    // the maps of the other modes have nodes below the bar
    MenuScreens::List<PanelMenuNodeSelect>({.isMadeWithMenu = true,
                                            .freeBelowBar = 148.0f,
                                            .freeIn = {UIManager::MenuState::STORY, UIManager::MenuState::EVENTS}});
    Popups::List<PanelPopupAbilityEnhancement>(
        [] { Popups::Open<PanelPopupAbilityEnhancement>(NodeWithChoices(), nullptr, nullptr, true); });
    Popups::List<PanelPopupAbilityNode>([] {
        const auto& characters = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
        const CharacterDetails& somebody = *characters.begin()->second;
        Popups::Open<PanelPopupAbilityNode>(somebody, CharacterAbilities::GetSharedAbilities_Revamp(somebody));
    });
    Popups::List<PanelPopupBeltBonus>([] {
        Popups::Open<PanelPopupBeltBonus>(
            BeltBonus{eBeltTypes::STORY, 1.5f, {.m_TimeInSeconds = GameManager::TimeInSeconds() + hour}});
    });
    Popups::List<PanelPopUpEnhancementChoices>(
        [] { Popups::Open<PanelPopUpEnhancementChoices>(NodeWithChoices(), true); });
    Popups::List<PanelPopupBoxReward>([] {
        Popups::Open<PanelPopupBoxReward>("Boxes", std::vector{ItemInfo(eItemCategory::REWARD_BOX, 1, 0, 1, 0)},
                                          std::vector{ItemInfo(eItemCategory::CURRENCY, 1, 0, 250, 0)});
    });
    Popups::List<PanelPopupNodeChoice>(ShowNodeChoice);
    Popups::List<PanelPopupWinCondition>([] {
        const auto& characters = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
        Popups::Open<PanelPopupWinCondition>(PanelPopupWinCondition::Opening{
            .fighter = *characters.begin()->second, .move = eMyButton::Body_Slam, .canBegin = true});
    });
    Popups::List<PanelPopupNodePlayers>([] {
        Popups::Open<PanelPopupNodePlayers>("Team", std::vector<CoopPlayerStats>{{.name = "Ann", .totalScore = 1200},
                                                                                 {.name = "Ben", .totalScore = 800}});
    });
}
