// Who is picked from the list, place by place, and what becomes of it: nothing, until the player presses its button.
#include "core/audio/AudioManager.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/SelectCards.h"
#include "ui/framework/PanelPopupOk.h"
#include "ui/framework/Popups.h"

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

/// Whoever is picked next takes that place.
void PanelMenuSquadSelectTeam::OnTeamSelectIndex(int row)
{
    if (GetInTransition() || row >= m_teamMax) return;
    m_teamIndex = row;
    ShowPicked();
}

/// The next one without anybody.
static int NextEmpty(const std::vector<Ref<PanelMenuSquadSelectTeamListObject>>& row, int places)
{
    for (int i = 0; i < places; ++i)
        if (!row[static_cast<size_t>(i)]->Who().Valid()) return i;
    return -1;
}

void PanelMenuSquadSelectTeam::OnListSelect(PanelMenuSquadSelectListObject& entry)
{
    const SquadInfo who = entry.Who();
    if (!who.Valid()) return OnButton_GetMore();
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
    }
    ShowPicked();
}

/// Whoever isn't picked can't be while the team is full.
void PanelMenuSquadSelectTeam::ShowPicked()
{
    for (int i = 0; i < m_teamMax; ++i) m_row[static_cast<size_t>(i)]->HighlightTeam(i == m_teamIndex);
    for (const auto& entry : m_listObjects) {
        if (!entry->Who().Valid()) continue;
        const bool isPicked = std::ranges::any_of(m_row, [&](const auto& row) { return row->Who() == entry->Who(); });
        if (isPicked != entry->Selected()) entry->SelectList(isPicked, false);
        entry->LockList(m_teamIndex < 0 && !isPicked);
    }
    constexpr float nobody = 0.25f;
    buttonList->SetAlpha(m_listCharacters.size() > 1 ? 1.0f : nobody);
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
