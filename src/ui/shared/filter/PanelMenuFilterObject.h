// A panel that sorts and filters a long list. Closed, it lies at the left border; open, it takes the place of some of
// the list's columns. It changes two maps that belong to the list's owner, and calls the owner, who fills the list
// again and reports how many entries are left.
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

// At rest: other sizes for phones that fold. The panel has the same size on all devices yet.
class PanelMenuFilterObject : public Component
{
public:
    static constexpr float WIDTH_FILTER = 540.0f;

    /// `open`: whether the panel opens or closes; `columns`: the list's new number of columns, 0 if it has none;
    /// `duration`: in seconds.
    using OnFilterToggle = std::function<void(bool open, int columns, float duration)>;
    using OnFilterCallback = std::function<void(const FilterSortMap&, const FilterTypeMap&)>;

    struct List
    {
        eFilterMode mode = eFilterMode::SQUAD;
        // the chosen order; `sort` and `filter` must exist as long as the panel, or until DestroyFilters
        FilterSortMap* sort = nullptr;
        FilterTypeMap* filter = nullptr;
        Ref<UIGridWrap> grid;
        Ref<UIGridWrap> gridBelow; // a second part of the same list; may be absent
        Ref<DrawGroup> gachaPanel; // the visible area of a list without a grid. At rest: no list sets this yet
        // the visible area of a list whose screen moves it aside by itself; "nothing found" is shown in its middle
        Ref<Widget> window;
        OnFilterToggle toggle;
        OnFilterCallback choice;
    };

    Ref<SceneObject> objScroll; // the part of the panel that slides in and out
    Ref<Sprite> spriteBackground;
    Ref<DrawGroup> panelScroll;
    Ref<Table> tableContent; // contains the boxes for sorting and filtering, with all their buttons
    Ref<Sprite> spriteSort, spriteFilter;
    Ref<Grid> gridSort;
    Ref<Table> tableFilter; // the groups of filters
    Ref<SceneObject> objFilterClass, objClassBasic, objFilterTier, objFilterRarity, objFilterType, objFilterShow,
        objFilterGender, objFilterFeatured, objFilterCollection, objFilterSearch;
    Ref<Grid> gridFilterCollection;
    Ref<Label> tier1, tier2, tier3, tier4, tier5, tier6, tier7;
    Ref<Widget> widgetFilter; // the button that opens and closes the panel
    Ref<SceneObject> objFilter;
    Ref<Label> labelFilter;
    Ref<Sprite> spriteFilterButton;
    Ref<Widget> buttonFilterReset;
    Ref<Label> labelFilterEmpty;
    std::string inputName; // the name that the player searches for

    void Describe(Fields& f) override;
    /// Connects the panel with its list. Must be called once.
    void InitFilters(List list);
    /// Forgets the list and the player's choice of filters. Called when the list is closed.
    void DestroyFilters();
    void FilterToggle(bool instant);
    void FilterReset();
    /// Tells the panel how many entries are left in the list (`total`) and in its second part, `gridBelow`
    /// (`totalBelow`). If there are at most `emptyCount` together, the text for an empty list is shown.
    void FilterTotal(int total, int totalBelow, int emptyCount);
    bool FilterActive() const { return _active; }

    void FilterSort(PanelMenuFilterSortObject& button, eFilterSort kind);
    void FilterType(PanelMenuFilterTypeObject& button, eFilterType kind, int index);
    void OnButton_FilterToggle() { FilterToggle(false); }
    void OnButton_FilterReset() { FilterReset(); }

private:
    struct Places // the positions of a part that slides: while the panel is open, and while it is closed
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
    void ReportChoice() const;
    float Width() const; // the width of the list
    Routine SlidePanel(bool instant);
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
