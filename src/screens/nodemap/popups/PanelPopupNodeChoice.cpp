/*
 * Shows two fights side by side, each with its opponents and a badge. ShowPopup fills both sides
 * through ShowOpponents and keeps the fights, the mode and the difficulty. The reward buttons need
 * these later, when they open PanelPopupRewards for their side.
 */
#include "screens/nodemap/popups/PanelPopupNodeChoice.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/NodeFight.h"
#include "fight/hud/PanelMenuNodeSelectBadgeObject.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/Duelist.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupNodeChoice);

void PanelPopupNodeChoice::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridLeft, gridRight, badgeLeft, badgeRight, &PanelPopupNodeChoice::OnButton_RewardsLeft,
            &PanelPopupNodeChoice::OnButton_RewardsRight);
    SKIPPED(f, m_left, m_right, m_mode, m_difficulty);
}

// Fills one side with at most two cards. A fight with three opponents shows the first two, and one
// with a single opponent shows one card.
static void ShowOpponents(const char* layout, Grid& grid, const NodeFight& fight)
{
    constexpr size_t most = 2;
    const std::vector<OpponentData>& opponents = fight.Opponents();
    const auto cards =
        Templates::MakeMany<Duelist>(layout, grid.Object(), std::min(opponents.size(), most), "{0}_Squad");
    for (size_t i = 0; i < cards.size(); ++i) {
        const auto& details = opponents[i].m_characterDetails;
        cards[i]->InitSquad(opponents[i].m_eName, opponents[i].m_eRarityType, false);
        // An opponent may come without details; the card then has only the name and rarity from
        // InitSquad.
        if (details)
            cards[i]->EnableSquadInfo(*details);
        else
            cards[i]->EnableSquadInfo();
    }
    Duelist::FitSide(grid, cards.size());
}

void PanelPopupNodeChoice::ShowPopup(eGameMode mode, eDifficulty difficulty, int arena, const NodeFight& left,
                                     const NodeFight& right)
{
    m_mode = mode;
    m_difficulty = difficulty;
    // Only the addresses are kept, so don't pass temporary fights.
    m_left = &left;
    m_right = &right;
    ShowOpponents("Component/Duelist", *gridLeft, left);
    ShowOpponents("Component/DuelistRight", *gridRight, right);
    badgeLeft->EnableBadge(left.m_matchType, arena);
    badgeRight->EnableBadge(right.m_matchType, arena);
}

void PanelPopupNodeChoice::ShowRewards(const NodeFight& fight) const
{
    Popups::Open<PanelPopupRewards>(Texts::Get("k_PVP_REWARD_TEXT"), fight, m_mode, m_difficulty);
}
