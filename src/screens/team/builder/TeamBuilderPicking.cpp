// Picking wrestlers from the list for the places of the team. The team changes only when the player presses the list's
// button.
#include "core/audio/AudioManager.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "screens/store/PanelPopupBuy.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/PanelPopupCooldown.h"
#include "screens/team/builder/SelectCards.h"
#include "services/analytics/Reports.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

void PanelMenuSquadSelectTeam::OnTeamSelectAdd(size_t slot)
{
    m_teamIndex = static_cast<int>(slot);
    for (size_t i = 0; i < m_row.size(); ++i)
        if (i < static_cast<size_t>(m_teamMax))
            m_row[i]->EnableTeam(m_slots[i]->Who());
        else
            m_row[i]->DisableTeam();
    gridSelected->Reposition();
    EnableList(List::Superstars);
    LoadSquadSelect();
}

/// Chooses the place that the next pick fills.
void PanelMenuSquadSelectTeam::OnTeamSelectIndex(int row)
{
    if (GetInTransition() || row >= m_teamMax) return;
    if (row == m_teamIndex)
        PanelTooltip::AttemptShowTooltip(m_row[static_cast<size_t>(row)]->Object(), Texts::Get("k_SQUAD_SELECT_FIRST"),
                                         {});
    m_teamIndex = row;
    ShowPicked();
}

/// Returns the first empty place; -1 if there is none.
static int NextEmpty(const std::vector<Ref<PanelMenuSquadSelectTeamListObject>>& row, int places)
{
    for (int i = 0; i < places; ++i)
        if (!row[static_cast<size_t>(i)]->Who().Valid()) return i;
    return -1;
}

/// Tells the player if a wrestler can't be picked now, because he rests after a versus match or an alliance's event,
/// defends, or fights a rival. Sponsors' events ignore this. Wrestlers in an alliance's war can still be picked for
/// other matches, or the player would have nobody left for days.
bool PanelMenuSquadSelectTeam::RefuseBusy(PanelMenuSquadSelectListObject& entry)
{
    using enum eGameMode;
    const eGameMode mode = m_opening.mode;
    const bool isVersus = mode == PVP_DEFENSE || mode == PVP_EVENT || mode == PVP_RIVAL;
    const SquadInfo who = entry.Who();
    const auto owned = PlayerData::Current().GetOwnedCharacter(who.ID, who.Rarity);
    if (!owned || IsSponsored() || (!isVersus && mode != ALLIANCE_EVENT)) return false;
    if (owned->IsRestingFor(mode)) {
        const auto answer = [this, who](auto&, PopupButtonClick click, PopUpBase* popup) {
            if (click == PopupButtonClick::CloseButtonClick) return;
            popup->ClosePopup(true);
            if (click == PopupButtonClick::CenterButtonClick) OfferToEndRest(who);
        };
        Popups::Ask<PanelPopupCooldown>("", While(StillOpen(), Bind(this, answer)), owned);
        return true;
    }
    const eGameMode other = PlayerData::Current().m_teamSystem->ModeThatNeeds(who, mode);
    if (other == NONE) return false;
    const std::string key = other == PVP_DEFENSE ? "k_POP_SQUAD_DEFEND" : "k_POP_SQUAD_RIVALS";
    Popups::Open<PanelPopupOk>(Texts::Get(key + "_TITLE"),
                               Texts::Format(key + "_DESC", owned->m_character->GetNameDisplay()), false);
    return true;
}

/// Lets the player pay for ending a wrestler's rest. The wrestler isn't picked by this.
void PanelMenuSquadSelectTeam::OfferToEndRest(const SquadInfo& who)
{
    const auto owned = PlayerData::Current().GetOwnedCharacter(who.ID, who.Rarity);
    if (!owned) return;
    const bool isOfAlliance = m_opening.mode == eGameMode::ALLIANCE_EVENT;
    const Currency price{
        isOfAlliance ? owned->GetAllianceCooldownCurrency() : owned->GetCooldownCurrency(),
        static_cast<float>(isOfAlliance ? owned->CalculateAllianceCoolDownCost() : owned->CalculateCoolDownCost())};
    const auto onPaid = [this, owned, isOfAlliance, price](bool isPaid) {
        if (!isPaid) return;
        if (!isOfAlliance)
            Reports::Record("OnPvP_Superstar_Recharge", {{"who", *owned->m_character},
                                                         {"seconds", owned->m_PVPCoolDownTimer.UpdateTime()},
                                                         {"currency", price.Type},
                                                         {"amount", price.Amount}});
        isOfAlliance ? owned->ResetAllianceCoolDownTimer() : owned->ResetPVPCoolDownTimer();
        PlayerSaveData::MarkDirty(eSave::MY_CHARACTERS);
        if (m_listState == List::Superstars) LoadSquadSelect();
    };
    const auto stillRests = [isOpen = StillOpen(), owned, mode = m_opening.mode] {
        return isOpen() && owned->IsRestingFor(mode);
    };
    PanelPopupBuy::AskForGold(Texts::Get("k_POP_COOLDOWN_END"), price, stillRests, [=, answer = Bind(this, onPaid)] {
        PlayerData::Current().m_wallet.AttemptDebit(price.Type, static_cast<int>(price.Amount),
                                                    isOfAlliance ? "AllianceCooldown" : "PVPCooldown", answer,
                                                    stillRests);
    });
}

void PanelMenuSquadSelectTeam::OnListSelect(PanelMenuSquadSelectListObject& entry)
{
    const SquadInfo who = entry.Who();
    if (!who.Valid()) return OnButton_GetMore();
    if (RefuseBusy(entry)) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    if (entry.Selected()) {
        const auto place = std::ranges::find_if(m_row, [&](const auto& row) { return row->Who() == who; });
        if (place != m_row.end()) {
            (*place)->EnableTeam({});
            m_teamIndex = static_cast<int>(place - m_row.begin());
        }
    } else if (m_teamIndex >= 0) {
        m_row[static_cast<size_t>(m_teamIndex)]->EnableTeam(who);
        m_teamIndex = NextEmpty(m_row, m_teamMax);
        if (m_teamIndex < 0) MenuKeyboard::FrameMainButton();
        // if the team has only one place, the next pick replaces the wrestler in it
        if (m_teamMax == 1) m_teamIndex = 0;
    }
    ShowPicked();
}

/// Shows the ratings that the picked wrestlers will have as a team. Defenders fight alone, so their ratings depend on
/// their slots instead.
static void Rate(const std::vector<Ref<PanelMenuSquadSelectTeamListObject>>& row, const Team* defence)
{
    CharacterDetails::Squad picked;
    for (const auto& place : row)
        picked.push_back(PlayerData::Current().GetOwnedCharacterDetails(place->Who().ID, place->Who().Rarity));
    CharacterDetails::ComputeTotalStatsFromSynergies(picked);
    for (size_t i = 0; i < row.size(); ++i)
        if (picked[i] && defence)
            row[i]->WriteRating(defence->m_characterSlots[i].DefenseRating(*picked[i]));
        else if (picked[i])
            row[i]->EnableSquadInfo();
}

/// Marks the picked wrestlers, and locks the others while the team is full.
void PanelMenuSquadSelectTeam::ShowPicked()
{
    Rate(m_row, m_opening.mode == eGameMode::PVP_DEFENSE ? &ModeTeam() : nullptr);
    for (int i = 0; i < m_teamMax; ++i) m_row[static_cast<size_t>(i)]->HighlightTeam(i == m_teamIndex);
    for (const auto& entry : m_listObjects) {
        if (!entry->Who().Valid()) continue;
        const bool isPicked = std::ranges::any_of(m_row, [&](const auto& row) { return row->Who() == entry->Who(); });
        if (isPicked != entry->Selected()) entry->SelectList(isPicked, false);
        entry->LockList(m_teamIndex < 0 && !isPicked);
    }
    const bool hasPicked = std::ranges::any_of(m_row, [](const auto& place) { return place->Who().Valid(); });
    MainButton::Mark(*buttonList->Object().Get<Button>(), hasPicked);
    MainButton::ShowReady(*buttonList, m_listCharacters.size() > 1);
}

void PanelMenuSquadSelectTeam::OnButton_SelectList()
{
    if (GetInTransition() || m_listCharacters.size() <= 1) return;
    if (std::ranges::any_of(m_row, [](const auto& place) { return place->Who().Valid(); })) return SelectList();
    Popups::Open<PanelPopupOk>(Texts::Get("k_POP_TEAM_EMPTY_TITLE"), Texts::Get("k_POP_TEAM_EMPTY_DESC"), false);
}

void PanelMenuSquadSelectTeam::SelectList()
{
    const PlayerData& player = PlayerData::Current();
    for (int i = 0; i < m_teamMax; ++i) {
        const SquadInfo who = m_row[static_cast<size_t>(i)]->Who();
        const auto owned = player.GetOwnedCharacter(who.ID, who.Rarity);
        ModeTeam().SetCharacterForSlot(owned ? owned->m_character : nullptr, i);
    }
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    EnableList(List::None);
    ShowTeam();
}

/// Called when a free agent's contract has begun or ended. If the event no longer admits the wrestler, he is removed
/// from the team, and the player has to pick another one.
void PanelMenuSquadSelectTeam::OnAuthorityCharacterUpdated(bool, eCharacterNames name, eRarity rarity)
{
    const CharacterDetails* details = PlayerData::Current().GetOwnedCharacterDetails(name, rarity);
    if (!details || IsCharacterEligible(*details)) return;
    const auto isHere = [who = details->Info()](const auto& place) { return place->Who() == who; };
    if (const auto place = std::ranges::find_if(m_row, isHere); place != m_row.end()) {
        (*place)->EnableTeam({});
        m_teamIndex = static_cast<int>(place - m_row.begin());
    }
    if (m_listState == List::Superstars) LoadSquadSelect();
    const auto slot = std::ranges::find_if(m_slots, isHere);
    if (slot == m_slots.end()) return;
    const auto left = static_cast<size_t>(slot - m_slots.begin());
    ModeTeam().SetCharacterForSlot(nullptr, static_cast<int>(left));
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    ShowTeam();
    if (ListActive()) return;
    const auto pickAnother = [this, left](const std::string&, PopupButtonClick, PopUpBase* popup) {
        popup->ClosePopup(true);
        OnTeamSelectAdd(left);
    };
    Popups::Ask<PanelPopupOk>("", While(StillOpen(), Bind(this, pickAnother)), Texts::Get("k_FIGHT_PROGRESS_ERR"),
                              Texts::Format("k_INVALID_FREEAGENT_PRESENT_MSG", details->GetNameDisplay()),
                              Texts::Get("k_BUTTON_OK"), false);
}
