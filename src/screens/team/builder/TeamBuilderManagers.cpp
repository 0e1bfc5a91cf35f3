// The list of team managers, from which at most one is picked.
#include "core/audio/AudioManager.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/TeamSystem.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/SelectCards.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/lists/UIGridWrap.h"

// Lets the player try out a manager before the team changes. The pick lives in selectedManager,
// which starts as a copy of the team's manager; this copy must be made before ListManagers, which
// compares the two to tell whether the pick is new. A press on a card changes selectedManager, and
// ShowPickedManager then derives marks, locks and texts from it. OnButton_ManagerSelect finally
// writes the pick to the team, marks the save as changed and returns to the team's view.
void PanelMenuSquadSelectTeam::LoadManagerSelect()
{
    selectedManager->EnableTeam(teamManager->Who());
    EnableList(List::Managers);
    ListManagers();
}

void PanelMenuSquadSelectTeam::ListManagers()
{
    OwnedTeamManagers& owned = PlayerData::Current().m_ownedTeamManagers;
    m_listManagers.clear();
    for (const auto& [key, manager] : owned.m_ownedTeamManagers)
        m_listManagers.push_back({manager->m_TeamManager->m_eNames});
    for (size_t i = 0; i < m_managerObjects.size(); ++i) ShowManagerEntry(i, i);
    const bool isEmpty = m_listManagers.empty();
    objManagerEmpty->SetActive(isEmpty);
    buttonManagerSelect->Object().SetActive(!isEmpty);
    managerGridList->Reposition(static_cast<int>(m_listManagers.size()));
    managerScrollList->ResetPosition();
    // The exchange empties the record and hands back what was in it, so a save is requested only
    // if there were new managers.
    if (!std::exchange(owned.m_newOwnedTeamManagers, {}).empty()) // the player has now seen the new managers
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    // When the list has just been opened both are equal and nothing is locked. If FillList lists
    // the managers again after a pick, the pick still counts as new and the locks remain.
    ShowPickedManager(selectedManager->Who() != teamManager->Who());
}

void PanelMenuSquadSelectTeam::ShowManagerEntry(size_t entry, size_t manager)
{
    if (entry >= m_managerObjects.size()) return;
    PanelMenuMgrSelectListObject& card = *m_managerObjects[entry];
    if (manager >= m_listManagers.size()) return card.DisableList();
    card.EnableList(m_listManagers[manager]);
    card.SelectList(selectedManager->Who() == card.Who(), true);
}

void PanelMenuSquadSelectTeam::OnManagerListSelect(PanelMenuMgrSelectListObject& entry)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    // Pressing the picked manager again takes the pick back by putting an empty one in its place.
    selectedManager->EnableTeam(entry.Selected() ? ManagerInfo() : entry.Who());
    ShowPickedManager(true);
    if (selectedManager->Who().Valid()) MenuKeyboard::FrameMainButton();
}

/// Marks the picked manager in the list. `isNew`: the player has picked this manager just now; all others are then
/// locked until the pick is taken back.
void PanelMenuSquadSelectTeam::ShowPickedManager(bool isNew)
{
    const ManagerInfo picked = selectedManager->Who();
    for (const auto& entry : m_managerObjects) {
        if (!entry->Who().Valid()) continue;
        // Touches only cards whose mark is out of date. This must precede the lock below, which
        // reads Selected() again.
        if (entry->Selected() != (entry->Who() == picked)) entry->SelectList(!entry->Selected(), false);
        entry->LockList(isNew && picked.Valid() && !entry->Selected());
    }
    selectedManager->Object().SetActive(picked.Valid()); // an empty place would look like a button
    const auto owned = PlayerData::Current().m_ownedTeamManagers.GetOwnedTeamManager(picked.ID);
    labelInfo->SetText(owned ? owned->m_TeamManager->GetNameDisplay() + ": " +
                                   owned->m_TeamManager->GetManagerStatsDescription()
                             : Texts::Get("k_SELECT_MANAGER_INFO"));
    // Taking the pick back counts as new too, so the button is also marked when the player wants
    // no manager.
    MainButton::Mark(*buttonManagerSelect->Object().Get<Button>(), isNew || picked.Valid());
    labelManagerSelect->SetText(Texts::Get(picked.Valid() ? "k_BUTTON_SELECT" : "k_POP_VS_CANCEL_TITLE"));
}

void PanelMenuSquadSelectTeam::OnButton_ManagerSelect()
{
    if (GetInTransition()) return;
    const ManagerInfo picked = selectedManager->Who();
    ModeTeam().SetTeamManagerSlot(picked.Valid() ? picked.Key() : "");
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    EnableList(List::None);
    ShowTeam();
}
