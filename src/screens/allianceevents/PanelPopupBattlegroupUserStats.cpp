/*
 * Builds a list of a battle group's members, with a row for each and a card for each wrestler in
 * their team. `ShowPopup` sorts the members and creates the rows; `EnableTeam` then fills a row
 * and rebuilds the wrestlers from the summaries in the member's results. The grids are arranged
 * after their children exist, and the scroll view is measured after that.
 */
#include "screens/allianceevents/PanelPopupBattlegroupUserStats.h"

#include "backend/QV_User.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "social/events/BattleGroupData.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelPopupBattlegroupUserStats);
LISTED_COMPONENT(PanelMenuBattlegroupStatObject);

void PanelPopupBattlegroupUserStats::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, title, panelPlayers, gridPlayers);
}

/// Lists the members, those with the most points first. `items` is the number of items that each may use; below 0, it
/// isn't shown.
void PanelPopupBattlegroupUserStats::ShowPopup(const BattleGroupData& group, int items)
{
    // Group ids count from 0, but players see them from 1: id 0 is shown as group 1.
    title->SetText(Texts::Format("k_BATTLEGROUP_NAME", group.id + 1));
    std::vector<std::pair<std::string, const UserStats*>> members;
    // Holds pointers into the group's own data instead of copies. They are used only during this
    // call, while the caller's `group` is alive.
    for (const auto& [name, stats] : group.userStatsData) members.emplace_back(name, &stats);
    // Members with equal points keep the order they have in `userStatsData`, so ties don't change
    // places at random.
    std::ranges::stable_sort(members, std::greater(), [](const auto& member) { return member.second->Points; });
    // Makes exactly as many rows as there are members, so the same index serves both lists below.
    const auto rows =
        Templates::MakeMany<PanelMenuBattlegroupStatObject>("03_UI_Assets/Prefabs/Menu/PanelMenuBattlegroupStatObject",
                                                            gridPlayers->Object(), members.size(), "Player_{0:D2}");
    for (size_t i = 0; i < rows.size(); ++i) {
        const auto& [name, stats] = members[i];
        // the name from the member's results, for a member who has left the alliance since
        const std::string told = group.DisplayNameOf(name);
        rows[i]->EnableTeam(AllianceNames::OfMember(PanelMenuAllianceBase::MyClan().get(), name, told), *stats, items);
    }
    gridPlayers->Reposition();
    panelPlayers->InvalidateBounds();
    panelPlayers->ResetPosition();
}

void PanelMenuBattlegroupStatObject::Describe(Fields& f)
{
    MEMBERS(f, labelUserName, labelContribution, labelItemsAvailable, gridCharacters);
    SKIPPED(f, m_characters);
}

// Meant to be called once for a new row: cards and characters are added, and earlier ones aren't
// removed.
void PanelMenuBattlegroupStatObject::EnableTeam(const std::string& name, const UserStats& stats, int items)
{
    labelUserName->SetText(name);
    labelContribution->SetText(Texts::Fill("{0:n0}", std::floor(stats.Points)));
    // A negative number hides the label; 0 still shows it, as a real limit of no items.
    labelItemsAvailable->Object().SetActive(items >= 0);
    labelItemsAvailable->SetText(Texts::Format("k_BATTLEGROUP_ITEMS", stats.ItemUsageCount, items));
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    // Taken by copy, because `ComputeWithinLimits` changes the entry and `stats` belongs to the
    // group.
    for (PlayerSummaryData who : stats.CharacterList) {
        who.ComputeWithinLimits(); // recomputed, since the values come from another device
        // The list takes ownership before the card is made. The reference points into the vector,
        // so it is valid only until the next turn adds another element.
        const std::shared_ptr<CharacterDetails>& character =
            m_characters.emplace_back(roster.MakeCharacter(who.m_eName, who.m_eRarityType));
        // A wrestler that the roster can't make gets no card; the others still appear.
        if (!character) continue;
        character->InitCharacterDetailsForRankAndLevel(who.m_rank, who.m_level, who.m_OverDriveLevel);
        character->SetCurrentHealth(who.m_health);
        PanelMenuSquadObject& card = *Templates::Make<PanelMenuSquadObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuSquadCardObject", gridCharacters->Object());
        card.InitSquad(*character, true);
        card.EnableSquadSelect(*character, nullptr);
    }
    gridCharacters->Reposition();
}
