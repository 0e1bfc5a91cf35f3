// Orders a long list and narrows it. It lies closed at the left border, and slides in beside the list, which gives up
// some of its columns. The panel changes the two maps of the list's owner and tells him; he fills his list anew and
// says how many are left.
//
//     filter = Templates::Make<PanelMenuFilterObject>("03_UI_Assets/Prefabs/Menu/PanelMenuFilterObject", Object());
//     filter->InitFilters({.mode = eFilterMode::SQUAD, .sort = &m_sort, .filter = &m_filter, .grid = grid,
//                          .choice = Bind(this, &PanelMenuInbox::OnFilter)});
#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/shared/filter/FilterChoice.h"

#include <functional>

class DrawGroup;
class Grid;
class Label;
class PanelMenuFilterSortObject;
class PanelMenuFilterTypeObject;
class Sprite;
class Table;
class UIGridWrap;
class Widget;

// At rest: what phones that fold want otherwise.
class PanelMenuFilterObject : public Component
{
public:
    static constexpr float WIDTH_FILTER = 540.0f;

    /// Open or closed; how many columns the list will have, 0 for one without any; how long that takes.
    using OnFilterToggle = std::function<void(bool open, int columns, float duration)>;
    using OnFilterCallback = std::function<void(const FilterSortMap&, const FilterTypeMap&)>;

    struct List
    {
        eFilterMode mode = eFilterMode::SQUAD;
        FilterSortMap* sort = nullptr; // live as long as the panel, or until DestroyFilters
        FilterTypeMap* filter = nullptr;
        Ref<UIGridWrap> grid;
        Ref<UIGridWrap> gridBelow; // may be absent: a second part of the same list
        Ref<DrawGroup> gachaPanel; // of a list without a grid
        Ref<Widget> window;        // of one that gives way by itself
        OnFilterToggle toggle;
        OnFilterCallback choice;
    };

    Ref<SceneObject> objScroll; // slides
    Ref<Sprite> spriteBackground;
    Ref<DrawGroup> panelScroll;
    Ref<Table> tableContent; // both boxes, with all buttons
    Ref<Sprite> spriteSort, spriteFilter;
    Ref<Grid> gridSort;
    Ref<Table> tableFilter; // the groups of filters
    Ref<SceneObject> objFilterClass, objClassBasic, objFilterTier, objFilterRarity, objFilterType, objFilterShow,
        objFilterGender, objFilterFeatured, objFilterCollection, objFilterSearch;
    Ref<Grid> gridFilterCollection;
    Ref<Label> tier1, tier2, tier3, tier4, tier5, tier6, tier7;
    Ref<Widget> widgetFilter; // the button that opens and closes it
    Ref<SceneObject> objFilter;
    Ref<Label> labelFilter;
    Ref<Sprite> spriteFilterButton;
    Ref<Widget> buttonFilterReset;
    Ref<Label> labelFilterEmpty;
    std::string inputName; // what the player searches for

    void Describe(Fields& f) override;
    /// Once.
    void InitFilters(List list);
    /// Empties both maps and forgets them.
    void DestroyFilters();
    void FilterToggle(bool instant);
    void FilterReset();
    /// How many there are. The text for an empty list shows when there are no more than that.
    void FilterTotal(int total, int totalBelow, int emptyCount);
    bool FilterActive() const { return _active; }

    void FilterSort(PanelMenuFilterSortObject& button, eFilterSort kind);
    void FilterType(PanelMenuFilterTypeObject& button, eFilterType kind, int index);
    void OnButton_FilterToggle() { FilterToggle(false); }
    void OnButton_FilterReset() { FilterReset(); }

private:
    struct Places // of what slides, while open and while closed
    {
        Vec3 on{0.0f};
        Vec3 off{0.0f};
        Vec3 Of(bool isOpen) const { return isOpen ? on : off; }
    };

    void NameTiers();
    void LoadSort();
    void LoadFilters();
    void LoadCollection();
    void FitBoxes();
    void PlaceFilters();
    void CloseAtFirst();
    void RefreshFilters();
    void ShowWhetherFiltered() const;
    void Raise() const;
    float Width() const; // of the list
    Routine Slide(bool instant);
    void MoveParts(float seconds);
    void SetColumns(int columns);
    bool HasSort() const { return m_list.mode != eFilterMode::GACHA; }
    eFilterSort DefaultSort() const;
    std::vector<PanelMenuFilterTypeObject*> FilterButtons() const;

    List m_list;
    bool _active = false;
    int _total = 0;
    int _totalBelow = 0;
    Places m_body, m_button, m_empty;
    Vec3 posGrid{0.0f};
    Ref<PanelMenuFilterSortObject> sortObjectCurrent;
    std::vector<Ref<PanelMenuFilterSortObject>> sortObjects;
    RoutineHandle m_sliding;
    Connection m_onLanguageChanged, m_onSizeChanged;
};
