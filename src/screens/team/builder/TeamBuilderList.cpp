// The list of wrestlers who may join the team, which the player can sort and filter.
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/events/EventData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/SelectCards.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/shared/filter/CharacterFilter.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

#include <algorithm>

// --- Set-up

/// Places as many columns as fit into the middle of the window. Returns how many cards are needed to fill the window
/// and one more row for scrolling.
static size_t FitGrid(UIGridWrap& grid)
{
    constexpr int rows = 4;
    // At least one column is kept even if the window is narrower than a cell, as zero columns
    // would give zero cards. With a width of 1000 and cells of 180, 1000 / 180 is cut to 5
    // columns.
    grid.maxPerLine = std::max(static_cast<int>(UIManager::GetRelativeSize().x / grid.cellWidth), 1);
    // Moves the grid left by half the distance between the first and last columns. Five columns of
    // 180 give -180 * 4 / 2 = -360, and a single column gives 0.
    const float x = -grid.cellWidth * static_cast<float>(grid.maxPerLine - 1) / 2;
    grid.Object().SetLocalPosition({x, grid.Object().LocalPosition().y, 0.0f});
    return static_cast<size_t>(grid.maxPerLine * rows);
}

void PanelMenuSquadSelectTeam::MakeFilter()
{
    m_row = Templates::MakeMany<PanelMenuSquadSelectTeamListObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuSquadSelectTeamListObject", gridSelected->Object(), INIT_TEAM,
        "{0:D2}_Team");
    // Each card reports its position rather than its wrestler, since a press chooses the place to
    // fill, even an empty one.
    for (size_t i = 0; i < m_row.size(); ++i)
        m_row[i]->OnSelect = [this, i] { OnTeamSelectIndex(static_cast<int>(i)); };

    m_filter =
        Templates::Make<PanelMenuFilterObject>("03_UI_Assets/Prefabs/Menu/PanelMenuFilterObject", *objSuperstarSection);
    // Without a chosen order the list is sorted by rating. An order that is already there stays
    // untouched.
    if (filterSort->empty()) (*filterSort)[eFilterSort::RATING] = {.Active = true};
    // The filter gets the addresses of the same sort and filter choices that LoadSquadSelect
    // reads. That is why the callback can ignore its arguments and simply list the wrestlers
    // again.
    m_filter->InitFilters({.mode = eFilterMode::SQUAD_SELECT,
                           .sort = &*filterSort,
                           .filter = &*filterTypes,
                           .grid = gridList,
                           .choice = [this](const auto&, const auto&) { LoadSquadSelect(); }});
}

/// Creates the cards of both lists for the window's present size.
void PanelMenuSquadSelectTeam::MakeLists()
{
    // Has to match the rows in FitGrid, which decide how many cards exist for the grid to reuse.
    constexpr int rows = 4;
    constexpr float window = 728.0f;
    // The old cards go first, because a new window size can change the number of columns and
    // therefore of cards.
    for (const auto& entry : m_listObjects) entry->Object().DestroyNow();
    // FitGrid also sets maxPerLine, on which WrapSquadSelect relies to find the cards of a row.
    m_listObjects =
        Templates::MakeMany<PanelMenuSquadSelectListObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadSelectListObject",
                                                            gridList->Object(), FitGrid(*gridList), "{0:D2}_List");
    for (const auto& entry : m_listObjects) entry->OnSelect = [this, entry] { OnListSelect(*entry); };
    gridList->Init(rows, window, [this](int entry, int row) { WrapSquadSelect(entry, row); });

    for (const auto& entry : m_managerObjects) entry->Object().DestroyNow();
    m_managerObjects = Templates::MakeMany<PanelMenuMgrSelectListObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuMgrSelectListObject", managerGridList->Object(), FitGrid(*managerGridList),
        "{0:D2}_ListMgr");
    for (const auto& entry : m_managerObjects) entry->OnSelect = [this, entry] { OnManagerListSelect(*entry); };
    // Does for managers what WrapSquadSelect does for wrestlers: refills one row of cards while
    // the player scrolls.
    managerGridList->Init(rows, window, [this](int entry, int row) {
        for (int i = 0; i < managerGridList->maxPerLine; ++i)
            ShowManagerEntry(static_cast<size_t>(entry + i),
                             static_cast<size_t>(row * managerGridList->maxPerLine + i));
    });
}

// --- Its views

void PanelMenuSquadSelectTeam::EnableList(List list)
{
    // Must be set before ShowInfo, which chooses its texts by it. The list itself isn't filled
    // here; callers do that afterwards with LoadSquadSelect or ListManagers.
    m_listState = list;
    panelTeam->SetActive(list == List::None);
    panelList->SetActive(list != List::None);
    objSuperstarSection->SetActive(list == List::Superstars);
    objManagerSection->SetActive(list == List::Managers);
    ShowInfo();
}

void PanelMenuSquadSelectTeam::ShowRule(const std::string& rule)
{
    m_opening.rule = rule;
    ShowInfo();
}

/// Tells the player what to do in the present view.
void PanelMenuSquadSelectTeam::ShowInfo()
{
    const std::string& rule = m_opening.rule;
    const bool isSet = m_opening.mode == eGameMode::ROAD_TO_GLORY;
    // A rule given by the mode outranks the note that the team is fixed, which in turn outranks
    // the general advice.
    lblTeamDesc->SetText(!rule.empty() ? rule : isSet ? Texts::Get("k_TEAM_EDIT_DISABLED") : Texts::Get(m_advice));
    const bool hasCriteria = m_listState == List::Superstars && HasEntryRules();
    objInfoButton->SetActive(hasCriteria);
    // For managers this text is only a start: ShowPickedManager replaces it with the picked
    // manager's name and bonuses.
    labelInfo->SetText(m_listState == List::Managers ? Texts::Get("k_SELECT_MANAGER_INFO")
                       : !rule.empty()               ? rule
                       : hasCriteria                 ? Texts::Get("k_TEAM_SELECT_CRITERIA_INFO")
                                                     : Texts::Get("k_SELECT_SUPERSTAR_INFO"));
}

// --- Which wrestlers are listed

bool PanelMenuSquadSelectTeam::HasEntryRules() const
{
    const EpisodeDifficulty* difficulty = Difficulty();
    return (difficulty && difficulty->EntryEligibiltyRequired) ||
           (m_opening.event && m_opening.event->modeData.entry.GetValid());
}

bool PanelMenuSquadSelectTeam::IsSponsored() const { return m_opening.event && m_opening.event->m_bSponsored; }

bool PanelMenuSquadSelectTeam::IsCharacterEligible(const CharacterDetails& details) const
{
    const EpisodeDifficulty* difficulty = Difficulty();
    // These two versus modes admit men only; PVP_EVENT isn't among them, and RefusalOf checks its
    // teams instead.
    const bool isForMen = m_opening.mode == eGameMode::PVP_DEFENSE || m_opening.mode == eGameMode::PVP_RIVAL;
    if (isForMen && !details.m_IsMale) return false;
    if (m_opening.event && !m_opening.event->modeData.GetEligible(details)) return false;
    // Without a difficulty, or if it asks for no entry criteria, whoever has passed the checks
    // above is admitted.
    return !difficulty || !difficulty->EntryEligibiltyRequired || difficulty->m_EntryEligibilty.MaySetOut(details);
}

bool PanelMenuSquadSelectTeam::IsWanted(const COwnedCharacter& owned) const
{
    // Reads the name typed into the filter, so MakeFilter must have run before the list is filled.
    return CharacterFilter::IsWanted(*owned.m_character, *filterTypes, m_filter->inputName);
}

/// Returns the player's wrestlers in the chosen order. Equal ones stay in the order in which the player got them.
static std::vector<std::shared_ptr<COwnedCharacter>> InOrder(const FilterSortMap& order)
{
    std::vector<std::shared_ptr<COwnedCharacter>> all;
    for (const auto& [key, owned] : PlayerData::Current().m_ownedCharacters) all.push_back(owned);
    std::ranges::stable_sort(all, [&](const auto& a, const auto& b) {
        return CharacterFilter::ComesBefore(*a->m_character, *b->m_character, order);
    });
    return all;
}

void PanelMenuSquadSelectTeam::FillList()
{
    if (m_listState == List::Superstars) LoadSquadSelect();
    if (m_listState == List::Managers) ListManagers();
}

void PanelMenuSquadSelectTeam::LoadSquadSelect()
{
    // Entry 0 is an invalid wrestler, which ShowListEntry turns into the card for getting more.
    // Three eligible wrestlers thus make four entries, and a size of 1 means that nobody is
    // listed; ShowPicked and OnButton_SelectList test for that.
    m_listCharacters.assign(1, SquadInfo());
    for (const auto& owned : InOrder(*filterSort))
        if (IsWanted(*owned) && IsCharacterEligible(*owned->m_character))
            m_listCharacters.push_back({owned->m_CharacterName, owned->m_RarityType});
    for (size_t i = 0; i < m_listObjects.size(); ++i) ShowListEntry(i, i);
    constexpr int onlyMore = 1;
    m_filter->FilterTotal(static_cast<int>(m_listCharacters.size()), 0, onlyMore);
    gridList->Reposition(static_cast<int>(m_listCharacters.size()));
    scrollList->ResetPosition();
    // Comes last, as it compares the picks with the wrestlers whom the cards now hold.
    ShowPicked();
}

void PanelMenuSquadSelectTeam::ShowListEntry(size_t entry, size_t character)
{
    if (entry >= m_listObjects.size()) return;
    PanelMenuSquadSelectListObject& card = *m_listObjects[entry];
    // There are often more cards than wrestlers, at least in the last row; the spare ones are
    // switched off.
    if (character >= m_listCharacters.size()) return card.DisableList();
    const SquadInfo& who = m_listCharacters[character];
    if (!who.Valid()) return card.ShowGetMore();
    // The picks are in m_row, not in the team, which stays unchanged until SelectList.
    const bool isPicked = std::ranges::any_of(m_row, [&](const auto& place) { return place->Who() == who; });
    card.EnableList(who);
    // Sponsors' events ignore rests and other duties, as RefuseBusy does, so their cards get no
    // mode to show them for.
    const eGameMode mode = IsSponsored() ? eGameMode::NONE : m_opening.mode;
    card.ToggleCooldown(mode);
    card.ToggleBadges(mode, who.ID, who.Rarity);
    card.SelectList(isPicked, true);
    // A negative index means that no place is free. Picked wrestlers stay unlocked so that the
    // player can take one back.
    card.LockList(m_teamIndex < 0 && !isPicked);
}

void PanelMenuSquadSelectTeam::WrapSquadSelect(int entry, int row)
{
    // `entry` is the first card of the reused row, `row` the line of the list that it now shows.
    // With 5 columns, entry 10 and row 4 put characters 20 to 24 on cards 10 to 14.
    for (int i = 0; i < gridList->maxPerLine; ++i)
        ShowListEntry(static_cast<size_t>(entry + i), static_cast<size_t>(row * gridList->maxPerLine + i));
}
