// The row of tabs below the top bar. All screens share it: the visible one sets its tabs, or says that it has none.
//
//     PanelMenuSubNavigation::OnSubNavigationNavEvent(0, {"News", "Gifts"}, [this](int tab) { return ShowPage(tab); });
#pragma once

#include "ui/framework/PanelBase.h"

#include <functional>

class Grid;
class PanelMenuSubNavigationObject;

// A second row of tabs. At rest: tabs that have several pages; and a version for phones with a second display, for
// which the row would leave room.
class PanelMenuSubNavigation : public PanelBase
{
public:
    /// Receives the pressed tab, and returns whether it may be chosen.
    using SubNavigationCallback = std::function<bool(int)>;
    using Labels = std::vector<std::string>; // the tabs' texts; an empty one hides its tab

    [[clang::no_destroy]] static inline constinit Event<int, int>
        OnRefreshSubNavigationBadgeCount; // the arguments are the tab's index and the number on its mark; -1: a dot
    [[clang::no_destroy]] static inline constinit Event<int, const Labels&, const SubNavigationCallback&>
        OnSubNavigationNavEvent;
    static void ShowNoTabs() { OnSubNavigationNavEvent(-1, {}, {}); }
    [[clang::no_destroy]] static inline constinit Event<int> OnAttemptSubNavigationEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnAttemptChildNavigationEvent;
    [[clang::no_destroy]] static inline constinit Event<bool> OnShowLowNetworkWarning;
    // the arguments are the tab's index, and whether the tab is locked (1) or not (0)
    [[clang::no_destroy]] static inline constinit Event<int, int> OnEnableLockEvent;
    [[clang::no_destroy]] static inline constinit Event<int, bool, const Labels&> InitChildNavigation;
    [[clang::no_destroy]] static inline constinit Event<bool> ShowHideChildNavigation;
    [[clang::no_destroy]] static inline constinit Event<int> DisableChildNavigationButton;

    Ref<SceneObject> childNavigation; // a second row of tabs, for the pages of a tab
    Ref<Grid> childGridNav;
    Ref<Grid> gridNav;
    Ref<SceneObject> widgetWarning;
    Ref<PanelBase> panelWarningHelp;

    void Describe(Fields& f) override;
    void OnButton_NetworkWarning();
    void CloseWarningHelp();

protected:
    void InitializePanel() override;
    void DestroyPanel() override;

private:
    using Tabs = std::vector<Ref<PanelMenuSubNavigationObject>>;

    static Tabs MakeTabs(Grid& grid, size_t count);
    static void Highlight(const Tabs& tabs, int& selected, int index);
    static PanelMenuSubNavigationObject* TabAt(const Tabs& tabs, int index);
    void OnSubNavigationNav(int index, const Labels& nav, const SubNavigationCallback& callback);
    void FitWindow();
    void HideTabs();
    void OnAttemptSubNavigation(int index);
    void OnAttemptChildNavigation(int index);
    void RefreshSubNavigationBadgeCount(int index, int count);
    void OnEnableLock(int index, int flag);
    void ShowLowNetworkWarning(bool show);
    void ShowChildNavigationObjects(int index, bool activate, const Labels& labels);
    void EnableDisableChildNavigation(bool activate);
    void DisableChild(int index);

    SubNavigationCallback _callback;
    Tabs navObjects, childNavObjects;
    int navIndex = -1, childNavIndex = -1;
};
