/*
 * Shows the squad list and its tabs. m_entries holds the filtered and sorted wrestlers, m_chosen
 * the one on the stage, and m_cards just enough cards for the window, which get other entries as
 * the list scrolls. Fill rebuilds the entries through List, sees to it that one is chosen and
 * updates the cards and the stage. FitCards has to make the cards before Fill can show anything on
 * them, so PrepareEnablePanel fits the list first and shows the tab afterwards. Neighbour relies
 * on List's order, with the player's own wrestlers in front.
 */
#include "screens/squad/PanelMenuSquadInfoSelect.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/quests/QuestCallbackManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/squad/SquadStrengths.h"
#include "screens/squad/managers/PanelSquadManagers.h"
#include "screens/squad/talents/PanelTalentTree.h"
#include "screens/squad/talents/TalentPlace.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/UnownedCharacterOffers.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuHomeCharacterObject.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"
#include "ui/shared/filter/CharacterFilter.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <utility>

LISTED_COMPONENT(PanelMenuSquadInfoSelect);

static constexpr float stagePart = 0.46f; // the part of the screen's width that shows the stage, as in the layout

void PanelMenuSquadInfoSelect::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, tabs, objManager, panelTalentTree, objSuperstar, widgetCharacter, widgetStage, labelDetails,
            buttonDetails, buttonOffer, widgetList, labelCount, scrollView, gridSquad, strengths,
            &PanelMenuSquadInfoSelect::OnButton_Details, &PanelMenuSquadInfoSelect::OnButton_Offer,
            &PanelMenuSquadInfoSelect::OnButton_Abilities);
    SKIPPED(f, OnSquadInfoSelect, _squadMenuState, m_entries, m_cards, m_chosen, m_isAskedFor, m_filter, filterSort,
            filterTypes);
}

// --- Set-up

void PanelMenuSquadInfoSelect::InitializePanel()
{
    // A tab's index is cast to eSquadMenuState, so the order of these names has to match the enum.
    tabs->Init({"k_TAB_ZARUVEROZE", "k_TAB_MANAGERS", "k_TAB_TALENT_TREE"},
               [this](int tab) { ChangeTab(static_cast<eSquadMenuState>(tab)); });
    m_filter = Templates::Make<PanelMenuFilterObject>("03_UI_Assets/Prefabs/Menu/PanelMenuFilterObject", Object());
    filterSort[eFilterSort::RATING] = {.Active = true};
    // The filter gets pointers to filterSort and filterTypes, which List reads. That's why the
    // choice callback can ignore its arguments and just fill the list anew.
    m_filter->InitFilters({.mode = eFilterMode::SQUAD,
                           .sort = &filterSort,
                           .filter = &filterTypes,
                           .window = widgetList,
                           .toggle = [this](bool isOpen, int, float) { FitList(isOpen); },
                           .choice = [this](const auto&, const auto&) { Fill(); }});
    // A hidden panel needs nothing here, since PrepareEnablePanel fits the list each time.
    untilDestroyed.Add(Screen::SizeChanged(), this, [this] {
        if (IsOpen()) StartRoutine(FitWindow());
    });
}

void PanelMenuSquadInfoSelect::ChangeTab(eSquadMenuState newState)
{
    if (m_filter->FilterActive()) m_filter->FilterToggle(true);
    _squadMenuState = newState;
    // While the panel is hidden, only the state is stored. This is how another screen picks the
    // tab before the squad screen opens; PrepareEnablePanel then shows it.
    if (GetActive()) ShowTab();
}

/// Notes that the player has seen the page. Returns whether it was the first time.
static bool IsFirstVisit(const char* setting)
{
    // Any value but 1 counts as not seen, so a setting that was never written gives true once.
    const bool isFirst = PlayerPrefsManager::GetInt(setting) != 1;
    PlayerPrefsManager::SetInt(setting, 1);
    return isFirst;
}

void PanelMenuSquadInfoSelect::ShowTab()
{
    using enum eSquadMenuState;
    const bool isOfWrestlers = _squadMenuState == SUPERSTAR;
    if (!isOfWrestlers)
        QuestCallbackManager::VisitSection(_squadMenuState == MANAGER ? eQuestVisitSectionType::MANAGER_TAB
                                                                      : eQuestVisitSectionType::TALENT_TREE);
    tabs->Highlight(static_cast<int>(_squadMenuState));
    widgetStage->SetActive(isOfWrestlers && !m_filter->FilterActive());
    objSuperstar->SetActive(isOfWrestlers);
    m_filter->Object().SetActive(isOfWrestlers);
    objManager->Object().SetActive(_squadMenuState == MANAGER);
    panelTalentTree->Object().SetActive(_squadMenuState == TALENT_TREE);
    if (_squadMenuState == MANAGER) {
        MenuManager::OnUnitPlayerPreviewEvent({}, MenuManager::CameraState::NONE);
        objManager->Fill();
        // Cleared after Fill, which still runs with the new managers noted. The navigation is
        // refreshed below, once they are gone.
        PlayerData::Current().m_ownedTeamManagers.m_newOwnedTeamManagers.clear();
        if (IsFirstVisit("MANGER_NEW_BADGE")) objManager->OnButton_Info();
        PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::SQUAD);
    } else {
        // The talent tree needs this, too: ShowSelected sends the chosen wrestler to the stage
        // again after the managers' tab has sent an empty preview.
        Fill();
        if (!isOfWrestlers && IsFirstVisit("TALENT_TREE_INFO_SHOWN")) panelTalentTree->OnButton_Info();
    }
    // Comes last, since a first visit to the managers changes the setting that decides their
    // badge.
    ShowBadges();
}

void PanelMenuSquadInfoSelect::ShowBadges()
{
    const PlayerData& player = PlayerData::Current();
    const bool knowsManagers = PlayerPrefsManager::GetInt("MANGER_NEW_BADGE") == 1;
    const auto newManagers = static_cast<int>(player.m_ownedTeamManagers.m_newOwnedTeamManagers.size());
    tabs->At(static_cast<int>(eSquadMenuState::SUPERSTAR))
        .SetBadge(Badge::Dot(static_cast<int>(player.m_newOwnedCharacters.size())));
    // Until the managers' tab has been opened once, it has a badge even if there are no new
    // managers.
    tabs->At(static_cast<int>(eSquadMenuState::MANAGER)).SetBadge(Badge::Dot(knowsManagers ? newManagers : 1));
    tabs->At(static_cast<int>(eSquadMenuState::TALENT_TREE)).SetBadge(Badge::Dot(TalentPlace::CanTakeAny()));
}

bool PanelMenuSquadInfoSelect::CloseFilter()
{
    // The result tells the back button whether the press has been used up.
    if (!m_filter->FilterActive()) return false;
    m_filter->FilterToggle(false);
    return true;
}

/// Fits the list into the window. While the filter is open, the cards also take the stage's part.
void PanelMenuSquadInfoSelect::FitList(bool isFiltered)
{
    widgetStage->SetActive(!isFiltered && _squadMenuState == eSquadMenuState::SUPERSTAR);
    // The list starts at 0.46 of the width, beside the stage, or right after the filter, at a
    // fixed distance from the left edge.
    widgetList->leftAnchor.relative = isFiltered ? 0.0f : stagePart;
    widgetList->leftAnchor.absolute = isFiltered ? static_cast<int>(PanelMenuFilterObject::WIDTH_FILTER) : 0;
    // The list's own anchors come first, then those of the widgets inside it. Only then can
    // FitCards read the window's new size.
    widgetList->UpdateAnchors();
    for (Widget* widget : widgetList->Object().GetAllInChildren<Widget>(true)) widget->UpdateAnchors();
    // During a transition this is left to CompleteEnablePanel.
    if (!GetInTransition()) CoverStage();
    FitCards();
}

/// Fits the cards into the window after its size has changed, as soon as the layout has the new size. If more cards fit
/// in, they have to be filled.
Routine PanelMenuSquadInfoSelect::FitWindow()
{
    co_await EndOfFrame();
    FitList(m_filter->FilterActive());
    if (_squadMenuState == eSquadMenuState::MANAGER) objManager->Fill();
    if (_squadMenuState != eSquadMenuState::SUPERSTAR) co_return;
    // Fill scrolls the list back to the top, so the chosen card has to be brought into view
    // afterwards.
    Fill();
    ScrollToChosen();
}

/// Chooses the number of cards in a row so that their size comes closest to three quarters of the original.
void PanelMenuSquadInfoSelect::FitCards()
{
    constexpr float wanted = 0.75f, cardWidth = 318.0f, cardHeight = 330.0f;
    const Widget& window = *scrollView->Object().Parent()->Get<Widget>();
    const auto width = static_cast<float>(window.Width()), height = static_cast<float>(window.Height());
    // A window 954 wide gives 954 / 318 / 0.75 = 4 columns at a scale of 0.75. At 1100, 4.61 is
    // rounded to 5 columns and the scale becomes 0.69. A very narrow window would round to 0, by
    // which the scale would then be divided, hence the minimum of 1.
    const int columns = std::max(static_cast<int>(std::round(width / cardWidth / wanted)), 1);
    const float scale = width / cardWidth / static_cast<float>(columns);
    // One row more than covers the height, since the rows at both edges can be partly visible. A
    // height of 800 at a scale of 0.75 gives 800 / 247.5 = 3.23, so 4 + 1 rows, and 20 cards in 4
    // columns.
    const int rows = static_cast<int>(std::ceil(height / (cardHeight * scale))) + 1;
    gridSquad->maxPerLine = columns;
    gridSquad->cellWidth = cardWidth * scale;
    gridSquad->cellHeight = cardHeight * scale;
    // Puts the middle of the first column half a cell from the window's left edge, measured from
    // the window's middle: (238.5 - 954) / 2 = -357.75.
    gridSquad->Object().SetLocalPosition({(gridSquad->cellWidth - width) / 2.0f, 0.0f, 0.0f});
    const auto needed = static_cast<size_t>(columns * rows);
    // Cards are made anew only if their number changes; otherwise they are just scaled. The old
    // objects are destroyed first, so that they don't stay in the grid beside the new ones.
    if (m_cards.size() != needed) {
        for (const auto& card : m_cards) card->Object().DestroyNow();
        m_cards = Templates::MakeMany<PanelMenuSquadListObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadListObject",
                                                                gridSquad->Object(), needed, "{0:D2}_Select");
        for (size_t i = 0; i < m_cards.size(); ++i) m_cards[i]->OnSelect = [this, i] { Press(i); };
    }
    for (const auto& card : m_cards) card->Object().SetLocalScale(Vec3(scale));
    gridSquad->Init(rows, height, [this](int card, int row) { WrapSelectObjects(card, row); });
}

// --- Showing

/// Chooses the best of the new wrestlers; false if there are none. Must run before the cards are shown, since a shown
/// card marks its wrestler as seen.
bool PanelMenuSquadInfoSelect::ChooseNewOne()
{
    const PlayerData& player = PlayerData::Current();
    // Asks for as many as the player owns, so that a new wrestler is found however low it ranks.
    for (const auto& owned : player.GetTopCharacters(static_cast<int>(player.m_ownedCharacters.size())))
        if (std::ranges::count(player.m_newOwnedCharacters, owned->m_character->GetCharacterKey()) > 0) {
            m_chosen = owned->m_character->Info();
            return true;
        }
    return false;
}

void PanelMenuSquadInfoSelect::ScrollToChosen()
{
    const Entry* chosen = Selected();
    if (!chosen || !scrollView->CanScroll()) return;
    // The pointer's distance from the start is the index, and the division drops the remainder:
    // index 9 in 4 columns is row 2.
    const auto row = static_cast<float>((chosen - m_entries.data()) / gridSquad->maxPerLine);
    // The last rows can't reach the top of the window, so the progress is limited to 1.
    scrollView->SetProgress({0.0f, std::min(row * gridSquad->cellHeight / gridSquad->GetScrollTotal(), 1.0f)});
}

void PanelMenuSquadInfoSelect::PrepareEnablePanel(bool)
{
    // Read before anything else, because ShowTab leads to Fill, which resets the scroll position.
    const Vec2 seen = scrollView->CanScroll() ? scrollView->Progress() : Vec2(0.0f);
    // If a wrestler was asked for, ChooseNewOne isn't called, so a new wrestler can't take that
    // one's place.
    const bool isOther = std::exchange(m_isAskedFor, false) || ChooseNewOne();
    FitList(m_filter->FilterActive());
    ShowTab();
    if (isOther)
        ScrollToChosen();
    else if (seen.y > 0.0f && scrollView->CanScroll())
        // the player comes back from a wrestler's details, so the list is scrolled as before
        scrollView->SetProgress(seen);
    // Updates only what a save can change on the visible cards and tabs. A call of Fill would
    // scroll the list to the top.
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) {
        ShowTraining();
        ShowBadges();
    });
}

void PanelMenuSquadInfoSelect::CompleteEnablePanel() { CoverStage(); }

/// Tells the stage which part of the screen the cards cover, so that the stage isn't drawn there.
void PanelMenuSquadInfoSelect::CoverStage() const
{
    constexpr float edge = 0.01f;
    const float filter = PanelMenuFilterObject::WIDTH_FILTER / UIManager::GetRelativeSize().x;
    // What is left beside the stage or the filter, less a narrow edge: without the filter, 1 -
    // 0.01 - 0.46 = 0.53 of the width.
    MenuManager::OnStageCoveredEvent(1.0f - edge - (m_filter->FilterActive() ? filter : stagePart));
}

/// Notes that the player has seen the new wrestlers, unless the screen is hidden right after it was created.
void PanelMenuSquadInfoSelect::PrepareDisablePanel(bool)
{
    if (!GetInit() || !GetActive()) return;
    // From now on ChooseNewOne finds nobody, so the next visit keeps the player's choice until
    // another wrestler joins.
    PlayerData::Current().m_newOwnedCharacters.clear();
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER); // also saves that new managers have been seen
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::SQUAD);
}

SquadInfo PanelMenuSquadInfoSelect::Entry::Who() const { return details->Info(); }

static const StoreDataItem* OfferOf(const SquadInfo& who)
{
    // Null means that the store has no offer for this variant; the callers test for it.
    return StoreDataManager::Current().GetStoreDataItem(
        UnownedCharacterOffers::Current().GetValidPayload(who.ID, who.Rarity));
}

/// Returns the player's wrestlers, and each missing one once, if possible in the variant that the store sells.
std::vector<PanelMenuSquadInfoSelect::Entry> PanelMenuSquadInfoSelect::Everybody(const PlayerData& player) const
{
    std::vector<Entry> all;
    // Owned variants are all listed, even two of the same wrestler. They have to come first, so
    // that the search below finds them and adds no missing variant of an owned wrestler.
    for (const auto& [key, owned] : player.m_ownedCharacters) all.push_back({owned->m_character.get(), true});
    for (const auto& [key, details] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
        if (details->m_disableCharacter) continue;
        const auto known = std::ranges::find_if(
            all, [&](const Entry& entry) { return entry.details->m_eNames == key.characterNames; });
        // A missing wrestler's entry changes to a later variant only if it has no offer itself and
        // the later one has. Of three variants where the second and third are on offer, the second
        // stays.
        if (known == all.end())
            all.push_back({&*details, false});
        else if (!known->isOwned && !OfferOf(known->Who()) && OfferOf(details->Info()))
            known->details = &*details;
    }
    return all;
}

void PanelMenuSquadInfoSelect::List()
{
    m_entries = Everybody(PlayerData::Current());
    std::erase_if(m_entries, [this](const Entry& entry) {
        return !CharacterFilter::IsWanted(*entry.details, filterTypes, m_filter->inputName);
    });
    // Owned wrestlers come first whatever the player sorts by, and Neighbour depends on this.
    // Equal ones keep the order that Everybody gave them.
    std::ranges::stable_sort(m_entries, [this](const Entry& a, const Entry& b) {
        return a.isOwned != b.isOwned ? a.isOwned : CharacterFilter::ComesBefore(*a.details, *b.details, filterSort);
    });
}

void PanelMenuSquadInfoSelect::Fill()
{
    std::set<eCharacterNames> owned, all; // variants of a wrestler count once
    // Counts everybody and not m_entries, so the filter doesn't change the numbers. Three owned
    // variants of two wrestlers and five missing wrestlers give 2 and 7.
    for (const Entry& entry : Everybody(PlayerData::Current())) {
        all.insert(entry.details->m_eNames);
        if (entry.isOwned) owned.insert(entry.details->m_eNames);
    }
    labelCount->SetText(Texts::Format("k_SQUAD_COUNT", owned.size(), all.size()));
    List();
    m_filter->FilterTotal(static_cast<int>(m_entries.size()), 0, 0);
    // If the filter hides the chosen wrestler, the first in the list takes over. If the list is
    // empty, the choice stays, and so does the wrestler on the stage.
    if (!Selected() && !m_entries.empty()) m_chosen = m_entries.front().Who();
    gridSquad->Reposition(static_cast<int>(m_entries.size()));
    // Card and entry have the same index here, which fits a list at its top, where ResetPosition
    // puts it.
    for (size_t i = 0; i < m_cards.size(); ++i) ShowCard(i, i);
    scrollView->ResetPosition();
    ShowSelected();
}

void PanelMenuSquadInfoSelect::WrapSelectObjects(int card, int row)
{
    // The grid reuses a row of cards, starting at this card, for another row of the list. With 4
    // columns, row 6 shows the entries 24 to 27.
    for (int i = 0; i < gridSquad->maxPerLine; ++i)
        ShowCard(static_cast<size_t>(card + i), static_cast<size_t>(row * gridSquad->maxPerLine + i));
}

void PanelMenuSquadInfoSelect::ShowCard(size_t card, size_t index)
{
    if (card >= m_cards.size()) return;
    PanelMenuSquadListObject& object = *m_cards[card];
    // Cards past the end are hidden: of 18 entries in 4 columns, the last row shows two. A
    // negative row becomes a huge index and is hidden, too.
    object.Object().SetActive(index < m_entries.size());
    if (index >= m_entries.size()) return;
    const Entry& entry = m_entries[index];
    const SquadInfo who = entry.Who();
    object.InitSquad(who.ID, who.Rarity, entry.isOwned);
    object.EnableSquadAll();
    object.EnableSquadInactive(!entry.isOwned);
    object.ShowTraining();
    object.ToggleSelected(who == m_chosen);
}

// --- The chosen one

const PanelMenuSquadInfoSelect::Entry* PanelMenuSquadInfoSelect::Selected() const
{
    // Null if the filter hides the chosen wrestler. The result points into m_entries, so it
    // mustn't be kept beyond the next List.
    const auto selected = std::ranges::find(m_entries, m_chosen, &Entry::Who);
    return selected == m_entries.end() ? nullptr : &*selected;
}

void PanelMenuSquadInfoSelect::Press(size_t card)
{
    // Asks the card whom it shows, since scrolling gives the same card other entries.
    const SquadInfo who{m_cards[card]->CharID(), m_cards[card]->Rarity()};
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    // The first press chooses a wrestler, and a second one on the same wrestler opens the details.
    if (who == m_chosen) return OnButton_Details();
    m_chosen = who;
    ShowSelected();
}

void PanelMenuSquadInfoSelect::ShowSelected()
{
    for (const auto& card : m_cards) card->ToggleSelected(SquadInfo{card->CharID(), card->Rarity()} == m_chosen);
    // Set before the early return, so that the button is right even if the chosen wrestler isn't
    // in the list.
    buttonOffer->SetActive(Offer() != nullptr);
    const Entry* entry = Selected();
    if (!entry) return;
    widgetCharacter->EnableCharacter(*entry->details);
    strengths->Show(*entry->details);
    MenuManager::OnUnitPlayerPreviewEvent(m_chosen, MenuManager::CameraState::SQUAD);
    ShowTraining();
}

void PanelMenuSquadInfoSelect::ShowTraining()
{
    for (const auto& card : m_cards) card->ShowTraining();
    // Null for a wrestler whom the player doesn't own; the button then offers the details and no
    // training.
    CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(m_chosen.ID, m_chosen.Rarity);
    labelDetails->SetText(Texts::Get(own && Training(*own).IsPossible() ? "k_SQUAD_TRAIN" : "k_SQUAD_DETAILS"));
}

/// Opens the details of the wrestler on the stage, even if the filter hides the wrestler's card.
void PanelMenuSquadInfoSelect::OnButton_Details()
{
    OnSquadInfoSelect(m_chosen, PlayerData::Current().GetOwnedCharacter(m_chosen.ID, m_chosen.Rarity) != nullptr);
}

void PanelMenuSquadInfoSelect::OnButton_Abilities()
{
    const CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(m_chosen.ID, m_chosen.Rarity);
    // The player's own copy goes first. Warehouse serves for wrestlers who are still missing.
    const CharacterDetails* who =
        own ? own : Warehouse::Current().m_CharMasterCollection.GetCharacter(m_chosen.ID, m_chosen.Rarity);
    if (who) Popups::Open<PanelPopUpAbility>(*who);
}

const StoreDataItem* PanelMenuSquadInfoSelect::Offer() const
{
    // An owned wrestler has no offer here, even if the store sells that variant.
    return PlayerData::Current().GetOwnedCharacter(m_chosen.ID, m_chosen.Rarity) ? nullptr : OfferOf(m_chosen);
}

void PanelMenuSquadInfoSelect::OnButton_Offer()
{
    // Asks again at the press, so nothing opens if the offer has gone since the button was shown.
    if (const StoreDataItem* offer = Offer()) Popups::Open<PanelPopupStoreItemInfo>(*offer);
}

// --- The neighbours of a wrestler in the list

bool PanelMenuSquadInfoSelect::HasNeighbours() const { return std::ranges::count_if(m_entries, &Entry::isOwned) > 1; }

SquadInfo PanelMenuSquadInfoSelect::Neighbour(const SquadInfo& who, int step) const
{
    // the player's own wrestlers come first in the list
    const auto owned = static_cast<int>(std::ranges::count_if(m_entries, &Entry::isOwned));
    const auto place = static_cast<int>(std::ranges::find(m_entries, who, &Entry::Who) - m_entries.begin());
    // Wraps around among the owned wrestlers: from place 0 of 5, a step of -1 gives (0 - 1 + 5) %
    // 5 = 4. Adding owned keeps the sum from becoming negative for steps down to -owned. A
    // wrestler who is missing or filtered out has a place behind the owned ones and is returned as
    // is, and so is anyone if none are owned, which also avoids a division by 0.
    return owned < 1 || place >= owned ? who : m_entries[static_cast<size_t>((place + step + owned) % owned)].Who();
}
