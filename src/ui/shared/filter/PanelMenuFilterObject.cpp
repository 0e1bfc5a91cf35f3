/*
 * Keeps the player's order and filters in two maps of the list's owner, and slides the panel in
 * and out while the list changes its number of columns. InitFilters builds the buttons, sizes the
 * boxes, places everything and then shows what the maps hold. A press on a button comes in through
 * FilterSort or FilterType, which changes a map, redraws the button and passes both maps to the
 * owner by ReportChoice. The owner answers with FilterTotal, whose counts the grids need when
 * SetColumns lays them out again. FilterToggle flips the state and starts SlidePanel, which moves
 * the parts between the places that PlaceFilters computed.
 */
#include "ui/shared/filter/PanelMenuFilterObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/TextKey.h"
#include "engine/ui/widgets/UiBounds.h"
#include "items/tables/Gacha.h"
#include "items/tables/ItemTables.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/shared/filter/PanelMenuFilterSortObject.h"
#include "ui/shared/filter/PanelMenuFilterTypeObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuFilterObject);

void PanelMenuFilterObject::Describe(Fields& f)
{
    MEMBERS(f, objScroll, spriteBackground, panelScroll, tableContent, spriteSort, spriteFilter, gridSort, tableFilter,
            objFilterClass, objClassBasic, objFilterTier, objFilterRarity, objFilterType, objFilterShow,
            objFilterGender, objFilterFeatured, objFilterCollection, objFilterSearch, gridFilterCollection);
    MEMBERS(f, tier1, tier2, tier3, tier4, tier5, tier6, tier7, widgetFilter, objFilter, labelFilter,
            spriteFilterButton, buttonFilterReset, labelFilterEmpty, &PanelMenuFilterObject::OnButton_FilterToggle,
            &PanelMenuFilterObject::OnButton_FilterReset);
    SKIPPED(f, inputName, m_list, _active, _total, _totalBelow, m_body, m_button, m_empty, posGrid, sortObjectCurrent,
            sortObjects, m_sliding, m_onLanguageChanged, m_onSizeChanged);
}

// --- Set-up

void PanelMenuFilterObject::InitFilters(List list)
{
    // The order of the steps matters. LoadSort and LoadFilters decide which buttons are there,
    // FitBoxes measures them, and RefreshFilters needs them to show the maps. `list.filter` must
    // not be null, as RefreshFilters reads it in every mode.
    const OnFilterToggle toggle = std::exchange(list.toggle, {});
    const OnFilterCallback choice = std::exchange(list.choice, {});
    m_list = std::move(list);
    NameTiers();
    m_onLanguageChanged = Texts::Changed().Connect([this] { NameTiers(); });
    LoadSort();
    LoadFilters();
    FitBoxes();
    PlaceFilters();
    CloseAtFirst();
    m_onSizeChanged = Screen::SizeChanged().Connect([this] {
        PlaceFilters();
        // FilterToggle flips the state, so an open panel snaps shut when the screen changes its
        // size, and the list gets its columns for the new width.
        if (_active) FilterToggle(true);
    });
    RefreshFilters();
    m_list.toggle = toggle; // the callbacks are set last, so that they aren't called before the panel is ready
    m_list.choice = choice;
}

// Writes finished texts with the numbers 1 to 7 into the labels, so it has to run again whenever
// the language changes.
void PanelMenuFilterObject::NameTiers()
{
    int tier = 0;
    for (const Ref<Label>& label : {tier1, tier2, tier3, tier4, tier5, tier6, tier7})
        label->SetText(Texts::Format("k_TIER_VAL", ++tier));
}

void PanelMenuFilterObject::DestroyFilters()
{
    // The maps are emptied through their pointers first, because the new, empty List drops the
    // pointers. Either may be null here.
    if (m_list.sort) m_list.sort->clear();
    if (m_list.filter) m_list.filter->clear();
    m_list = {};
    sortObjects.clear();
}

void PanelMenuFilterObject::LoadSort()
{
    struct Order
    {
        eFilterSort kind;
        const char* text;
    };
    static constexpr Order ofSquad[] = {{eFilterSort::RATING, "k_RATING"},
                                        {eFilterSort::TIER, "k_RARITY"},
                                        {eFilterSort::RANK, "k_RANK"},
                                        {eFilterSort::LEVEL, "k_LEVEL"}};
    static constexpr Order ofItems[] = {{eFilterSort::TYPE, "k_TYPE"}, {eFilterSort::TIER, "k_TIER"}};
    spriteSort->Object().SetActive(HasSort());
    if (!HasSort()) return;
    const bool isOfItems = m_list.mode == eFilterMode::INVENTORY;
    // The arrays differ in length, so both are seen through a span. Its size is also the number of
    // buttons: two for INVENTORY, four for the squad.
    const std::span<const Order> orders = isOfItems ? std::span<const Order>(ofItems) : ofSquad;
    sortObjects = Templates::MakeMany<PanelMenuFilterSortObject>("03_UI_Assets/Prefabs/Menu/PanelMenuFilterSortObject",
                                                                 gridSort->Object(), orders.size(), "{0}_Sort");
    for (size_t i = 0; i < sortObjects.size(); ++i) sortObjects[i]->InitSort(*this, orders[i].kind, orders[i].text);
    gridSort->Reposition();
}

void PanelMenuFilterObject::LoadFilters()
{
    const bool isOfItems = m_list.mode == eFilterMode::INVENTORY, isOfCases = m_list.mode == eFilterMode::GACHA;
    // Both squad modes share the same groups. The group of classes is the only one that the squad
    // and the inventory have in common.
    const bool isOfSquad = !isOfItems && !isOfCases;
    for (const Ref<SceneObject>& group :
         {objFilterRarity, objFilterShow, objFilterGender, objFilterFeatured, objFilterSearch})
        group->SetActive(isOfSquad);
    for (const Ref<SceneObject>& group : {objClassBasic, objFilterTier, objFilterType}) group->SetActive(isOfItems);
    objFilterClass->SetActive(!isOfCases);
    objFilterCollection->SetActive(isOfCases);
    if (isOfCases) LoadCollection();
    labelFilterEmpty->Object().GetOrAdd<TextKey>().SetKey(isOfSquad ? "k_FILTER_EMPTY_SQUAD" : "k_FILTER_EMPTY_ITEM");
}

void PanelMenuFilterObject::LoadCollection()
{
    const std::vector<GachaFilter>& filters = ItemTables::Current().m_GachaFilterCollection.All();
    const auto buttons =
        Templates::MakeMany<PanelMenuFilterTypeObject>("03_UI_Assets/Prefabs/Menu/PanelMenuFilterTypeObject",
                                                       gridFilterCollection->Object(), filters.size(), "{0}_Type");
    // The position in the table becomes the button's typeIndex, and so the value that the filter
    // map holds for a chosen collection.
    for (size_t i = 0; i < buttons.size(); ++i) buttons[i]->InitType(*this, static_cast<int>(i), filters[i].FilterText);
    gridFilterCollection->Reposition();
}

/// Makes the boxes for sorting and filtering as high as their contents.
void PanelMenuFilterObject::FitBoxes()
{
    constexpr int margin = 12;
    // Goes from the inside out: the grids give the table its size, the table gives the box its
    // height, and only then can tableContent arrange the boxes.
    for (Grid* grid : tableFilter->Object().GetAllInChildren<Grid>(true)) grid->Reposition();
    tableFilter->Reposition();
    const auto fit = [](Sprite& box) {
        // Contents that reach down to y = -300 make the box 300 + 12 = 312 high.
        box.SetHeight(static_cast<int>(-UiBounds::OfChildren(box.Object()).y) + margin);
    };
    if (HasSort()) fit(*spriteSort);
    fit(*spriteFilter);
    tableContent->Reposition();
}

// With side bars, a screen 1920 units wide leaves 1920 - 176 = 1744 for the list.
float PanelMenuFilterObject::Width() const
{
    constexpr float sideBars = 176.0f;
    return UIManager::GetRelativeSize().x - (UIManager::GetResolutionX() ? sideBars : 0.0f);
}

// Computes the open and closed places anew from the screen's size, and puts the parts at once
// where the current state wants them.
void PanelMenuFilterObject::PlaceFilters()
{
    struct Place
    {
        float y; // height of the panel's middle on the screen, in units
        int height;
        float buttonY;
    };
    const bool isWide = UIManager::GetResolutionX();
    // On a wide screen the panel is 48 lower in height, and its middle moves by half of that, so
    // that one edge stays where it is. For SQUAD the top is -38 + 756 / 2 = 340, and on a wide
    // screen -14 + 708 / 2 = 340 too. SQUAD_SELECT subtracts the half instead, which keeps the
    // lower edge.
    const float edge = isWide ? 48.0f : 0.0f, half = edge / 2;
    const auto place = [&]() -> Place {
        switch (m_list.mode) {
        case eFilterMode::SQUAD:
            return {half - 38.0f, 756, 384.0f};
        case eFilterMode::SQUAD_SELECT:
            return {50.0f - half, 819, -421.0f};
        default:
            // the panel lies above the bar at the screen's lower edge, and leaves the list's last row free
            return {half + 17.0f, 684, -369.0f};
        }
    }();
    const bool hasSideBars = isWide && m_list.mode == eFilterMode::SQUAD_SELECT;
    const float left = -UIManager::GetRelativeSize().x / 2 + (hasSideBars ? 88.0f : 0.0f);
    // With the left border at -960, the middle of the open panel is at -690 and that of the closed
    // one at -1500, which is fully outside.
    m_body = {{left + WIDTH_FILTER / 2, place.y, 0.0f}, {left - WIDTH_FILTER, place.y, 0.0f}};
    objScroll->Get<Widget>()->SetHeight(place.height - static_cast<int>(edge));
    objScroll->SetLocalPosition(m_body.Of(_active));

    constexpr float narrow = 1900.0f, opened = 208.0f, fromLeft = 135.0f;
    const float scale = UIManager::GetRelativeSize().x < narrow ? 0.75f : 1.0f;
    objFilter->SetLocalScale(Vec3(scale));
    // The button is a child of the scaled objFilter, so its height is divided by the scale to
    // cancel it: 384 / 0.75 = 512, which is shown at 512 * 0.75 = 384.
    widgetFilter->Object().SetLocalPosition({fromLeft, place.buttonY / scale, 0.0f});
    constexpr float beside = -222.0f;
    buttonFilterReset->Object().SetLocalPosition({fromLeft + beside, place.buttonY / scale, 0.0f});
    m_button = {{left + opened * scale, 0.0f, 0.0f}, {left, 0.0f, 0.0f}};
    constexpr float fromRight = 317.0f, toTabs = -14.0f;
    if (m_list.mode == eFilterMode::SQUAD && scale == 1.0f) // there is room for the button beside the list's tabs
        m_button.off = {UIManager::GetRelativeSize().x / 2 - fromRight, toTabs, 0.0f};
    objFilter->SetLocalPosition(m_button.Of(_active));
    labelFilterEmpty->SetWidth(static_cast<int>(UIManager::GetRelativeSize().x - WIDTH_FILTER));
}

void PanelMenuFilterObject::CloseAtFirst()
{
    buttonFilterReset->SetAlpha(0.0f);
    buttonFilterReset->Object().SetActive(false);

    // The positions from the layout are remembered before anything slides. SlidePanel changes only
    // the grid's x and takes its y from here.
    if (m_list.grid) posGrid = m_list.grid->Object().LocalPosition();
    m_empty.off = labelFilterEmpty->Object().LocalPosition();
    m_empty.on = {WIDTH_FILTER / 2, m_empty.off.y, 0.0f};
    labelFilterEmpty->Object().SetActive(false);
    labelFilter->Object().GetOrAdd<TextKey>().SetKey("k_FILTER");
}

// Searches the children on each call, so the buttons made by LoadCollection are found along with
// those of the layout.
std::vector<PanelMenuFilterTypeObject*> PanelMenuFilterObject::FilterButtons() const
{
    return tableContent->Object().GetAllInChildren<PanelMenuFilterTypeObject>(true);
}

void PanelMenuFilterObject::RefreshFilters()
{
    for (const auto& button : sortObjects) {
        // A kind without an entry counts as inactive with the highest value first. Looking it up
        // with find keeps the map free of entries that nobody chose.
        const auto known = m_list.sort->find(button->Sort());
        const FilterSortInfo info = known == m_list.sort->end() ? FilterSortInfo() : known->second;
        button->ToggleSort(info);
        if (info.Active) sortObjectCurrent = button;
    }
    for (PanelMenuFilterTypeObject* button : FilterButtons()) {
        const auto chosen = m_list.filter->find(button->type);
        button->ToggleFilter(chosen != m_list.filter->end() && std::ranges::count(chosen->second, button->typeIndex));
    }
    ShowWhetherFiltered();
}

// --- The player's choice

/// Colours the button of the closed panel if a filter is active. Without a filter or another order of the list, there
/// is nothing to reset.
void PanelMenuFilterObject::ShowWhetherFiltered() const
{
    constexpr Color filtered{0.96f, 0.84f, 0.48f, 1.0f};
    // This relies on FilterType, which removes a kind as soon as its last value is gone; an empty
    // vector left in the map would count as a filter.
    const bool isFiltered = !m_list.filter->empty();
    spriteFilterButton->SetColor(isFiltered ? filtered : Color());
    // In the inventory, TYPE with direction 1 is the default and leaves nothing to reset, whereas
    // TYPE with -1 or an active TIER does.
    const bool isSorted = HasSort() && std::ranges::any_of(*m_list.sort, [this](const auto& each) {
                              const auto& [kind, info] = each;
                              return info.Active && (kind != DefaultSort() || info.Direction != 1);
                          });
    buttonFilterReset->Object().Get<Button>()->SetEnabled(isFiltered || isSorted);
}

void PanelMenuFilterObject::ReportChoice() const
{
    ShowWhetherFiltered();
    if (m_list.choice) m_list.choice(*m_list.sort, *m_list.filter);
}

void PanelMenuFilterObject::FilterSort(PanelMenuFilterSortObject& button, eFilterSort kind)
{
    // The former button is switched off first, which keeps at most one entry active. Its direction
    // stays in the map.
    if (sortObjectCurrent && sortObjectCurrent.Get() != &button) {
        FilterSortInfo& before = (*m_list.sort)[sortObjectCurrent->Sort()];
        before.Active = false;
        sortObjectCurrent->ToggleSort(before);
    }
    FilterSortInfo& info = (*m_list.sort)[kind];
    // Only a press on the active kind reverses it. If RATING was turned to -1 and the player goes
    // to RANK and back, RATING comes back with -1.
    if (info.Active) info.Direction = -info.Direction;
    info.Active = true;
    button.ToggleSort(info);
    sortObjectCurrent = &button;
    ReportChoice();
}

void PanelMenuFilterObject::FilterType(PanelMenuFilterTypeObject& button, eFilterType kind, int index)
{
    std::vector<int>& chosen = (*m_list.filter)[kind];
    const auto known = std::ranges::find(chosen, index);
    // A search is on as long as there is text, whereas other buttons flip with each press.
    // Changing the text from "a" to "ab" leaves the map as it is, but the owner is still called
    // and can read the new inputName.
    const bool isOn = kind == eFilterType::SEARCH ? !inputName.empty() : known == chosen.end();
    if (isOn && known == chosen.end())
        chosen.push_back(index);
    else if (!isOn && known != chosen.end())
        chosen.erase(known);
    if (chosen.empty()) m_list.filter->erase(kind);
    button.ToggleFilter(isOn);
    ReportChoice();
}

eFilterSort PanelMenuFilterObject::DefaultSort() const
{
    return m_list.mode == eFilterMode::INVENTORY ? eFilterSort::TYPE : eFilterSort::RATING;
}

void PanelMenuFilterObject::FilterReset()
{
    // Only entries that are already in the map are set; a default kind without an entry is not
    // added.
    if (HasSort())
        for (auto& [kind, info] : *m_list.sort) info = {.Active = kind == DefaultSort(), .Direction = 1};
    if (m_list.mode != eFilterMode::INVENTORY) inputName.clear();
    m_list.filter->clear();
    // Has to follow the changes to the maps: it redraws all buttons from them and makes the
    // default sort button the current one again.
    RefreshFilters();
    ReportChoice();
}

void PanelMenuFilterObject::FilterTotal(int total, int totalBelow, int emptyCount)
{
    // The counts are kept because SetColumns passes them to the grids each time the number of
    // columns changes.
    _total = total;
    _totalBelow = totalBelow;
    SceneObject& empty = labelFilterEmpty->Object();
    empty.SetActive(emptyCount >= total + totalBelow);
    if (m_list.window) empty.SetPosition({m_list.window->Object().Position().x, empty.Position().y, 0.0f});
}

// --- Opening and closing

void PanelMenuFilterObject::FilterToggle(bool instant)
{
    _active = !_active;
    labelFilter->Object().GetOrAdd<TextKey>().SetKey(_active ? "k_BUTTON_CLOSE" : "k_FILTER");
    spriteFilterButton->SetSpriteName(_active ? "IconClose" : "Filter");
    // A slide that is still running is stopped, or two routines would set the grid's columns
    // against each other. The new one starts from the columns reached so far.
    m_sliding.Stop();
    m_sliding = StartRoutine(SlidePanel(instant));
}

void PanelMenuFilterObject::MoveParts(float seconds)
{
    const TweenOptions smoothly{.ease = Ease::InOut};
    // The button must be active to be seen fading, even when the panel closes. The end of the
    // tween then switches it off, using the state from the start of the slide.
    buttonFilterReset->Object().SetActive(true);
    TweenAlpha::Begin(buttonFilterReset->Object(), seconds, _active ? 1.0f : 0.0f,
                      {.ease = Ease::InOut, .then = [reset = buttonFilterReset, isOpen = _active] {
                           if (reset) reset->Object().SetActive(isOpen);
                       }});
    TweenPosition::Begin(*objFilter, seconds, m_button.Of(_active), smoothly);
    TweenPosition::Begin(*objScroll, seconds, m_body.Of(_active), smoothly);
    // With a window, FilterTotal sets the text's x, so it isn't moved here.
    if (!m_list.window) TweenPosition::Begin(labelFilterEmpty->Object(), seconds, m_empty.Of(_active), smoothly);
}

void PanelMenuFilterObject::SetColumns(int columns)
{
    if (!m_list.grid) return;
    m_list.grid->maxPerLine = columns;
    m_list.grid->Reposition(_total);
    if (!m_list.gridBelow) return;
    m_list.gridBelow->maxPerLine = columns;
    m_list.gridBelow->Reposition(_totalBelow);
    constexpr float between = 640.0f;
    if (_totalBelow > 0)
        m_list.grid->AppendScrollbar(m_list.gridBelow->GetScrollTotal(), m_list.gridBelow->GetMaxRow(), between);
}

Routine PanelMenuFilterObject::SlidePanel(bool instant)
{
    const float seconds = instant ? 0.0f : 0.25f, beside = _active ? WIDTH_FILTER : 0.0f;
    const TweenOptions smoothly{.ease = Ease::InOut};
    UIGridWrap* grid = m_list.grid.Get();
    const int before = grid ? grid->maxPerLine : 0;
    // At least one column is left, however narrow the list gets; this also keeps the number apart
    // from 0, which means that there is no grid.
    const int columns = grid ? std::max(static_cast<int>((Width() - beside) / grid->cellWidth), 1) : 0;
    if (m_list.toggle) m_list.toggle(_active, columns, seconds);
    if (grid && !m_list.gridBelow) grid->Reposition(_total);
    ReportChoice();
    MoveParts(seconds);
    if (m_list.gachaPanel) {
        constexpr float height = 682.0f;
        // The area loses 540 on the left only: 1744 wide, it reaches from -872 to 872, and with
        // the panel open, 1204 wide around 270, from -332 to 872.
        m_list.gachaPanel->SetBaseClip({0.0f, 0.0f, Width() - beside, height});
        TweenPosition::Begin(m_list.gachaPanel->Object(), seconds, {beside / 2, 0.0f, 0.0f}, smoothly);
    }
    if (!grid) co_return;

    // Centres the columns in the space beside the panel. Four columns of 200 with the panel open
    // start at 270 - 300 = -30, the middle of the first cell.
    const float x = beside / 2 - static_cast<float>(columns - 1) * grid->cellWidth / 2;
    TweenPosition::Begin(grid->Object(), seconds, {x, posGrid.y, 0.0f}, smoothly);
    if (m_list.gridBelow) {
        constexpr float below = -224.0f;
        TweenPosition::Begin(m_list.gridBelow->Object(), seconds, {x, below, 0.0f}, smoothly);
    }
    // The columns change step by step, from 6 to 4 by way of 5. An instant slide skips the loop,
    // and with it the division by zero seconds. The grid is checked again in each frame, as it may
    // be gone by then.
    for (float left = seconds; left > 0.0f && m_list.grid && !m_list.gridBelow; left -= Time::Delta()) {
        const float part = std::clamp(1.0f - left / seconds, 0.0f, 1.0f);
        const int now = before + static_cast<int>(static_cast<float>(columns - before) * part);
        if (now != m_list.grid->maxPerLine) SetColumns(now);
        co_await NextFrame();
    }
    // The loop ends before `part` reaches 1 and the cast cuts off fractions, so the final number
    // has to be set here.
    SetColumns(columns);
}
