/*
 * Shows a wrestler's card and numbers in a popup, with buttons that depend on the mode and on
 * whether the team is built. ShowPopup sets up the card, lets LoadCharacter fill in the details,
 * then picks the buttons. Tell opens the variant used for a fighter in a fight and sends its
 * buttons on to his abilities or synergies.
 */
#include "screens/team/PanelPopupTeamInfo.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/kinds/eGameMode.h"
#include "roster/CharacterDetails.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/team/PanelPopupSynergy.h"
#include "screens/team/SelectVersusInfo.h"
#include "ui/framework/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopupTeamInfo);
LISTED_COMPONENT(PanelPopupTeamInfoGame);

void PanelPopupTeamInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, objCard, info, gridButtons, buttonHeal, buttonSwap);
}

void PanelPopupTeamInfo::LoadCharacter(const CharacterDetails& details)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    labelTitle->SetText(details.GetNameDisplay());
    objCard->EnableSquad(eSquadState::INFO_TAG, details);
    info->SetInfo(&details);
}

void PanelPopupTeamInfo::ShowPopup(const CharacterDetails& details, eGameMode mode, bool isBuilt, bool canHeal)
{
    objCard->InitSquad(details.m_eNames, details.m_characterRarity, true); // of the player's own: free agents are green
    LoadCharacter(details);
    // Swap needs isBuilt and heal needs its opposite, so the two are never shown together; both
    // can be hidden.
    buttonSwap->SetActive(isBuilt && mode != eGameMode::ROAD_TO_GLORY);
    buttonHeal->SetActive(!isBuilt && canHeal && mode != eGameMode::PVP_EVENT);
    // Comes after both switches, so that the grid is laid out for the buttons now active.
    gridButtons->Reposition();
}

/// At rest: the list of his moves.
void PanelPopupTeamInfoGame::Tell(const CharacterDetails& fighter, bool isPlayer)
{
    // `fighter` is captured by reference and used when a button is pressed, so it must outlive the
    // popup.
    const auto tellMore = [&fighter, isPlayer](const std::string&, PopupButtonClick click, PopUpBase*) {
        if (click == PopupButtonClick::CenterButtonClick) Popups::Open<PanelPopUpAbility>(fighter, isPlayer);
        if (click == PopupButtonClick::LeftButtonClick) PanelPopupSynergy::OpenForFight(fighter, isPlayer);
    };
    Popups::Ask<PanelPopupTeamInfoGame>({}, tellMore, fighter);
}
