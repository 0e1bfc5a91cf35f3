// Popups that inform the player before the team is confirmed: about its members, their synergies, the opponents and the
// prizes.
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/events/EventData.h"
#include "modes/story/MapProgression.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/TeamSystem.h"
#include "screens/boosts/PanelPopupFeatured.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/SelectCards.h"
#include "screens/team/popups/PanelPopupClassAdvantage.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "screens/team/popups/PanelPopupManagerInfo.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "screens/team/popups/PanelPopupSynergy.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

// --- The player's team

void PanelMenuSquadSelectTeam::OnTeamSelect(size_t slot)
{
    if (GetInTransition()) return;
    CharacterDetails* member = ModeTeam().GetCharacterForSlot(static_cast<int>(slot));
    // An empty slot, or one whose stored wrestler isn't the one on its card, leads straight to the
    // list for picking. The popup below therefore opens only for the wrestler whom the card shows.
    if (!member || member->Info() != m_slots[slot]->Who()) return OnTeamSelectAdd(slot);
    const bool fightsAlone = m_opening.mode == eGameMode::PVP_DEFENSE;
    // A squad of one leaves out the synergies with the rest of the team, which don't count for a
    // defender. This has to come before the popup is opened with the member.
    if (fightsAlone) CharacterDetails::ComputeTotalStatsFromSynergies({member});
    // The slot's number travels as the popup's tag, because the answer carries nothing else that
    // tells which card was pressed. Slot 2 goes out as "2" and is read back as 2 in
    // OnPopupTeamInfo.
    const auto popup = Popups::Ask<PanelPopupTeamInfo>(
        std::to_string(slot), While(StillOpen(), Bind(this, &PanelMenuSquadSelectTeam::OnPopupTeamInfo)), *member,
        m_opening.mode, true);
    if (popup && fightsAlone)
        // the card shows the wrestler's rating as a defender in this slot
        popup->objCard->WriteRating(ModeTeam().m_characterSlots[slot].DefenseRating(*member));
}

// Handles the answer to the popup from OnTeamSelect: the left button opens the list to fill this
// slot anew, the right one shows the wrestler's details. The close button ends the handler before
// ClosePopup is called.
void PanelMenuSquadSelectTeam::OnPopupTeamInfo(const std::string& tag, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return;
    popup->ClosePopup(true);
    // A tag that isn't a number counts as slot 0.
    const size_t slot = static_cast<size_t>(Text::ToInt(tag).value_or(0));
    if (click == PopupButtonClick::LeftButtonClick) OnTeamSelectAdd(slot);
    if (click == PopupButtonClick::RightButtonClick) PanelMenuSquadInfo::ShowSquad(m_slots[slot]->Who());
}

void PanelMenuSquadSelectTeam::OnTeamSynergy(size_t slot)
{
    const CharacterDetails::Squad squad = ModeTeam().GetCharacterListForTeam();
    // An empty slot opens nothing, as there is no wrestler whose synergies could be shown.
    if (const CharacterDetails* member = ModeTeam().GetCharacterForSlot(static_cast<int>(slot)))
        Popups::Open<PanelPopupSynergy>(*member, m_opening.mode, &squad);
}

void PanelMenuSquadSelectTeam::OnButton_Manager()
{
    if (GetInTransition()) return;
    const std::shared_ptr<TeamManager> manager = ModeTeam().GetTeamManager();
    // As in OnTeamSelect, details are shown only if the team's stored manager is the one on the
    // card. With no manager, or another one, the player goes to the list at once.
    if (!manager || manager->m_eNames != teamManager->Who().ID) return LoadManagerSelect();
    Popups::Ask<PanelPopupManagerInfo>(
        "", While(StillOpen(), Bind(this, &PanelMenuSquadSelectTeam::OnPopupManagerInfo)), *manager, true);
}

void PanelMenuSquadSelectTeam::OnPopupManagerInfo(const std::string&, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return;
    popup->ClosePopup(true);
    // Any other button just closes the popup and leaves the manager as he is.
    if (click == PopupButtonClick::LeftButtonClick) LoadManagerSelect();
}

// --- Opponents and prizes

void PanelMenuSquadSelectTeam::OnButton_Rewards()
{
    const EpisodeDifficulty* difficulty = Difficulty();
    if (GetInTransition() || !difficulty) return;
    const MapProgression* progression = m_opening.progression.get();
    // Modes without a progression get a default place, and the popup then receives a null
    // progression.
    ModeProgression::Place place = progression ? progression->GetPlace() : ModeProgression::Place();
    // The difficulty comes from the opening of this screen and replaces the one in the
    // progression's place, so that the place agrees with the difficulty passed beside it.
    place.difficulty = m_opening.difficulty;
    Popups::Open<PanelPopupRewards>(*difficulty, place, progression);
}

void PanelMenuSquadSelectTeam::OnButton_Wish()
{
    // The handler is optional; without one, the button does nothing.
    if (!GetInTransition() && m_opening.onWish) m_opening.onWish();
}

void PanelMenuSquadSelectTeam::OnButton_Preview()
{
    if (!GetInTransition()) m_opening.onPreview();
}

void PanelMenuSquadSelectTeam::OnButton_FeaturedCharacter()
{
    // The offer belongs to a season, so without a season there is nothing to open.
    if (!GetInTransition() && m_opening.season)
        Popups::Open<PanelPopupFeaturedSuperstar>(m_opening.season->featuredCharacter,
                                                  m_opening.season->featuredSuperstarOffer);
}

void PanelMenuSquadSelectTeam::OnButton_ManagerBonus()
{
    if (!GetInTransition() && m_opening.season)
        Popups::Open<PanelPopupFeaturedManager>(m_opening.season->featuredManager);
}

void PanelMenuSquadSelectTeam::OnButton_Info()
{
    const EpisodeDifficulty* difficulty = Difficulty();
    if (GetInTransition()) return;
    // The difficulty's criteria come first. The event's are shown only if the difficulty is absent
    // or asks for none. HasEntryRules, which decides whether ShowInfo displays the button,
    // consults the same two sources.
    if (difficulty && difficulty->EntryEligibiltyRequired)
        Popups::Open<PanelPopupEntryCriteria>(difficulty->m_EntryEligibilty);
    else if (m_opening.event)
        Popups::Open<PanelPopupEntryCriteria>(*m_opening.event);
}

void PanelMenuSquadSelectTeam::OnButton_ReqInfo()
{
    if (!GetInTransition())
        Popups::Open<PanelPopupOk>(Texts::Get("k_SQUAD_SELECT_OPP_REQ_TITLE"), Texts::Get("k_SQUAD_SELECT_OPP_REQ"),
                                   false);
}

void PanelMenuSquadSelectTeam::OnButton_ClassInfo()
{
    if (!GetInTransition()) Popups::Open<PanelPopupClassAdvantage>();
}

/// Leads to the store. If the list shows only the season's wrestlers, opens the offer of one of them.
void PanelMenuSquadSelectTeam::OnButton_GetMore()
{
    if (GetInTransition()) return;
    // OnListSelect also comes here when the player presses the list's card that holds no wrestler.
    // Both conditions are needed: without a season there is no offer to look up, and without the
    // FEATURED filter the list isn't limited to the season's wrestlers.
    const bool isForSeason = m_opening.season && filterTypes->contains(eFilterType::FEATURED);
    const StoreDataItem* offer =
        isForSeason ? PanelPopupFeatured::OfferOf(m_opening.season->featuredSuperstarOffer) : nullptr;
    // The offer can be absent even during a season; the player then gets the general tab for
    // wrestlers.
    if (offer)
        PanelMenuStore::OnStoreAttemptInfo(*offer);
    else
        PanelMenuStore::ShowStoreTab(StoreDataManager::Current().GetStoreSectionByID("wrestlers", eStoreDisplay::ALL));
}

void PanelMenuSquadSelectTeam::OnButton_GetManager()
{
    if (!GetInTransition()) PanelMenuStore::ShowStoreCategory(eItemCategory::TEAM_MANAGER, -1);
}
