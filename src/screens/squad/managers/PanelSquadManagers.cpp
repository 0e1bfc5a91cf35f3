/*
 * Lists managers as cards in a grid and shows the chosen one in a larger panel. Fill makes the
 * cards and ends in ShowChosen; a tap on another card changes m_chosen and calls ShowChosen
 * without making the cards again. The choice is kept as a name and not as a card, so it outlives a
 * new Fill. OnMgrInfoSelect must be set before the details are opened, since calling an empty
 * std::function throws.
 */
#include "screens/squad/managers/PanelSquadManagers.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "roster/managers/TeamManager.h"
#include "screens/squad/managers/PanelSquadManagerObject.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelPopupInfoList.h"
#include "ui/shared/Rows.h"
#include "ui/shared/cards/PanelMenuMgrListObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelSquadManagers);

void PanelSquadManagers::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, manager, gridManager, &PanelSquadManagers::OnButton_Details, &PanelSquadManagers::OnButton_Info);
    SKIPPED(f, OnMgrInfoSelect, m_cards, m_chosen);
}

void PanelSquadManagers::Fill()
{
    const OwnedTeamManagers& owned = PlayerData::Current().m_ownedTeamManagers;
    std::vector<eTeamManagerName> all;
    // Owned managers go in first, so the default choice below, all.front(), is an owned one if the
    // player has one.
    for (const auto& [key, manager] : owned.m_ownedTeamManagers) all.push_back(manager->m_TeamManager->m_eNames);
    for (const TeamManager* manager : owned.GetUnownedTeamManager()) all.push_back(manager->m_eNames);
    m_cards = Rows::MakeRows<PanelMenuMgrListObject>(*gridManager, "03_UI_Assets/Prefabs/Menu/PanelMenuMgrListObject",
                                                     all.size());
    for (size_t i = 0; i < m_cards.size(); ++i) {
        PanelMenuMgrListObject& card = *m_cards[i];
        const bool isOwned = owned.IsTeamManagerOwned(all[i]);
        card.InitSquad(all[i], isOwned);
        card.EnableSquadAll();
        card.EnableSquadInactive(!isOwned);
        // The name is captured by value, because `all` is gone once Fill returns.
        card.OnSelect = [this, name = all[i]] {
            AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
            if (name == m_chosen) return OnButton_Details();
            m_chosen = name;
            ShowChosen();
        };
    }
    const auto width = static_cast<float>(gridManager->Object().Parent()->Get<Widget>()->Width());
    const float cardWidth = gridManager->cellWidth * gridManager->Object().LocalScale().x;
    // With a parent 1000 wide and cards of 300 at scale 0.8, 1000 / 240 gives 4 cards in a line.
    // The lower limit of 1 covers a parent narrower than one card.
    gridManager->maxPerLine = std::max(static_cast<int>(width / cardWidth), 1);
    gridManager->Reposition();
    if (m_chosen == eTeamManagerName::NONE && !all.empty()) m_chosen = all.front();
    ShowChosen();
}

void PanelSquadManagers::ShowChosen()
{
    for (PanelMenuMgrListObject* card : m_cards) {
        card->ToggleSelected(card->CharID() == m_chosen);
        // If the card has no manager to show, the panel keeps its earlier content.
        if (card->CharID() == m_chosen && card->ShownManager()) manager->Show(*card->ShownManager(), card->Owned());
    }
}

void PanelSquadManagers::OnButton_Info()
{
    Popups::Open<PanelPopupInfoList>(Texts::Get("k_POP_OBJ_MANAGER_TITLE"), PanelPopupInfoList::OfManagers());
}
