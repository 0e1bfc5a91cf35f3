/*
 * Makes the squad's components, its menu screen and its popups known to the framework. Each popup
 * is listed with a function that opens it with sample content, such as the first wrestler, the
 * first team manager or a made-up outfit. These functions read the Warehouse when they are called,
 * so its collections must be filled by then.
 */
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/squad/details/PanelPopUpStats.h"
#include "screens/squad/details/PanelPopupItemUse.h"
#include "screens/squad/details/PanelPopupMoves.h"
#include "screens/squad/details/PanelPopupOutfitUse.h"
#include "screens/squad/details/PanelPopupTags.h"
#include "screens/squad/managers/PanelPopUpManagerAbility.h"
#include "screens/squad/managers/PanelPopUpManagerActionInfo.h"
#include "screens/squad/talents/PanelPopupTalentProgression.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

// A declaration is enough for types that are only named as template arguments below. The popups
// need their headers, because they are opened here with arguments of their own.
class GainBar;
class PanelMenuSquadInfo;
class PanelMenuMgrInfoDetails;
class PanelMenuSquadInfoDetailCheat;
class PanelMenuSquadInfoDetails;
class PanelMenuSquadInfoItemObject;
class PanelMenuSquadInfoLevelUp;
class PanelMenuSquadInfoLevelUpObject;
class PanelMenuSquadInfoOutfitObject;
class PanelMenuSquadInfoRankObject;
class PanelMenuSquadInfoSelect;
class PanelMenuSquadInfoUnlock;
class PanelMenuTierObject;
class PanelPopTalentStats;
class PanelPopupAbilityObject;
class PanelSquadManagerObject;
class PanelTalentNodeObject;
class PanelTalentTree;
class SquadItems;
class PanelSquadManagers;
class SquadOutfits;
class SquadStrengths;
class SquadShows;
class SquadSummary;
class PanelSquadTraining;
class TrainingLadder;

// Opens a popup that can be shown with nothing but a wrestler. It takes the first entry of the
// dictionary, which therefore mustn't be empty.
template <class Popup> static void ShowFirst()
{
    Popups::Open<Popup>(*Warehouse::Current().m_CharMasterCollection.CharacterDictionary().begin()->second);
}

// Supplies the manager for both manager popups. The list needs at least one entry.
static const TeamManager& SomeManager()
{
    return Warehouse::Current().m_TeamManagerCollection.TeamManagerList().front();
}

static void ShowItemUse()
{
    // This popup needs a wrestler in a certain state, so one is made and set up here instead of
    // taking the first of the dictionary.
    const auto granite =
        Warehouse::Current().m_CharMasterCollection.MakeCharacter(eCharacterNames::Granite, eRarity::STAR_3);
    granite->m_OverDriveLevel = 1;
    granite->m_iCountAppliedSmashSkill = 2;
    // The skill's colour is read from the wrestler and its rarity equals his, so the item and the
    // wrestler match.
    const ItemInfo skill = ItemInfo::Of(eItemCategory::SKILL_MATERIAL_SMASH, static_cast<int>(eRarity::STAR_3),
                                        static_cast<int>(granite->m_characterColors), 1);
    // The callback does nothing, so confirming the sample has no effect through it.
    Popups::Open<PanelPopupItemUse>(skill, *granite, 1, [](const ItemInfo&) {});
}

// Registers the component types in groups and lists each popup together with its opener. A popup
// that takes only a wrestler can use ShowFirst; the others need a function that supplies their
// arguments.
void SquadScreens()
{
    ComponentTypes::RegisterListed<
        PanelMenuSquadInfoDetailCheat, PanelMenuSquadInfoDetails, PanelMenuSquadInfoItemObject,
        PanelMenuSquadInfoLevelUp, PanelMenuSquadInfoLevelUpObject, PanelMenuSquadInfoOutfitObject,
        PanelMenuSquadInfoRankObject, PanelMenuSquadInfoSelect, PanelMenuSquadInfoUnlock, SquadItems, SquadOutfits,
        SquadShows, SquadSummary, PanelSquadTraining, TrainingLadder, GainBar>();
    ComponentTypes::RegisterListed<PanelPopTalentStats, PanelPopupAbilityObject, SquadStrengths>();
    MenuScreens::List<PanelMenuSquadInfo>({.state = UIManager::MenuState::SQUAD, .isMadeWithMenu = true});
    Popups::List<PanelPopUpAbility>(ShowFirst<PanelPopUpAbility>);
    // ShowFirst doesn't fit here, since the popup also wants the name of the value to explain.
    Popups::List<PanelPopUpStats>([] {
        const auto& characters = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
        Popups::Open<PanelPopUpStats>(*characters.begin()->second, "Health");
    });
    Popups::List<PanelPopupItemUse>(ShowItemUse);
    // The look is given directly, so this sample needs nothing from the Warehouse.
    Popups::List<PanelPopupOutfitUse>([] {
        Popups::Open<PanelPopupOutfitUse>(
            PanelPopupOutfitUse::Look{.title = "Crimson", .info = "For title matches.", .icon = "TitanCrimson"});
    });
    ComponentTypes::RegisterListed<PanelManagerActionInfoObject, PanelPopupMovesObject, PanelPopupTagsObject,
                                   PanelMenuMgrInfoDetails, PanelMenuTierObject, PanelSquadManagerObject,
                                   PanelTalentNodeObject, PanelTalentTree, PanelSquadManagers>();
    Popups::List<PanelPopupMoves>(ShowFirst<PanelPopupMoves>);
    Popups::List<PanelPopupTags>(ShowFirst<PanelPopupTags>);
    // SomeManager is called inside the lambda, so the manager is looked up when the popup opens
    // and not while it is being listed.
    Popups::List<PanelPopUpManagerAbility>([] { Popups::Open<PanelPopUpManagerAbility>(SomeManager()); });
    Popups::List<PanelPopUpManagerActionInfo>([] { Popups::Open<PanelPopUpManagerActionInfo>(SomeManager()); });
    // Only the type of the talent is given; the other fields of the place keep their defaults.
    Popups::List<PanelPopupTalentProgression>(
        [] { Popups::Open<PanelPopupTalentProgression>(TalentPlace{.TalentType = eTalentType::INCREASE_CRIT_RATE}); });
}
