// What fills the page of a versus match, whose team has few slots: the player's results so far, and wrestlers who could
// fight instead.
#include "engine/ui/Widgets.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/SelectCards.h"
#include "screens/versus/PanelMenuVersusStatObject.h"
#include "screens/versus/VersusStats.h"

#include <algorithm>
#include <limits>

void PanelMenuSquadSelectTeam::MakeBench()
{
    constexpr size_t numbers = 4, most = 5;
    m_record = Templates::MakeMany<PanelMenuVersusStatObject>("03_UI_Assets/Prefabs/Menu/PanelMenuVersusStatLine",
                                                              gridRecord->Object(), numbers, "Stat_{0}");
    m_bench = Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadObject",
                                                        gridBench->Object(), most, "{0}_Bench");
    for (const auto& card : m_bench) card->OnSelect = [this, card] { SwapIn(*card); };
}

void PanelMenuSquadSelectTeam::ShowRecord()
{
    const bool isVersus = m_opening.mode == eGameMode::PVP_EVENT;
    panelRecord->SetActive(isVersus);
    if (isVersus) VersusStats::Show(m_record, false);
    gridRecord->Reposition();
    // the rating of a single wrestler stands on the plate below the figure
    panelRating->SetActive(m_opening.slots > 1 || !isVersus);
    gridMiddle->Reposition();
}

/// Shows the best wrestlers who could join the team at once, as many as fit between the team and the button.
void PanelMenuSquadSelectTeam::ShowBench()
{
    constexpr float gap = 24.0f;
    const auto cell = [](const Grid& grid) { return grid.cellWidth * grid.Object().LocalScale().x; };
    const float slots =
        static_cast<float>(gridTeam->Children().size()) - 0.5f; // the row begins in the first one's middle
    const float begin = gridTeam->Object().LocalPosition().x + slots * cell(*gridTeam) + gap;
    const float end = widgetButton->Object().LocalPosition().x - static_cast<float>(widgetButton->Width()) / 2;
    const auto places = static_cast<size_t>(std::max(0.0f, (end - begin - gap) / cell(*gridBench)));

    std::vector<const CharacterDetails*> waiting;
    if (m_opening.mode == eGameMode::PVP_EVENT)
        for (const auto& owned : PlayerData::Current().GetTopCharacters(std::numeric_limits<int>::max()))
            if (CanSwapIn(*owned)) waiting.push_back(owned->m_character.get());
    for (size_t i = 0; i < m_bench.size(); ++i) {
        const bool isShown = i < std::min(places, waiting.size());
        m_bench[i]->Object().SetActive(isShown);
        if (isShown) {
            m_bench[i]->InitSquad(*waiting[i], true);
            m_bench[i]->EnableSquadInfo();
        }
    }
    objBench->SetActive(places > 0 && !waiting.empty());
    objBench->SetLocalX(begin);
    gridBench->Reposition();
}

/// Whether this wrestler is free, and could fight beside the team's other members.
bool PanelMenuSquadSelectTeam::CanSwapIn(COwnedCharacter& owned) const
{
    const CharacterDetails& who = *owned.m_character;
    const eGameMode mode = m_opening.mode;
    const auto isIn = [&](const auto& slot) { return slot->Who() == who.Info(); };
    const auto isOfOtherGender = [&](const auto& slot) {
        return slot->Who().Valid() && slot->ShownCharacter() && slot->ShownCharacter()->m_IsMale != who.m_IsMale;
    };
    if (std::ranges::any_of(m_slots, isIn) || !IsCharacterEligible(who)) return false;
    if (m_teamMax > 1 && std::ranges::any_of(m_slots, isOfOtherGender)) return false;
    return IsSponsored() || (!owned.IsRestingFor(mode) &&
                             PlayerData::Current().m_teamSystem->ModeThatNeeds(who.Info(), mode) == eGameMode::NONE);
}

/// Puts the wrestler of this card into the first empty slot, or else the last one. Who had it then waits on the bench,
/// so that another press takes this back.
void PanelMenuSquadSelectTeam::SwapIn(const PanelMenuSquadObject& card)
{
    const auto owned = PlayerData::Current().GetOwnedCharacter(card.CharID(), card.Rarity());
    if (GetInTransition() || !owned) return;
    int slot = 0;
    while (slot < m_teamMax - 1 && m_slots[static_cast<size_t>(slot)]->Who().Valid()) ++slot;
    ModeTeam().SetCharacterForSlot(owned->m_character, slot);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    ShowTeam();
}
