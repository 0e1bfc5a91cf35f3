// The page of the player's alliance, with tabs for its description, members, feed, events, wars and treasury.
#pragma once

#include "screens/alliance/PanelMenuAllianceBase.h"

enum class eAllianceHomeState : int
{
    NONE = -1,
    INFO,
    MEMBERS,
    CHAT,
    EVENTS,
    WAR,
    TREASURY
};

class PanelMenuAllianceHome : public PanelMenuAllianceBase
{
public:
    /// Raised by a page that has hidden the tabs, to show them again.
    [[clang::no_destroy]] static inline constinit Event<> OnShowTabsEvent;
    /// Raised to open a tab. If the page is hidden, the tab opens when the page is shown again.
    [[clang::no_destroy]] static inline constinit Event<eAllianceHomeState> OnAllianceHomeSubNavigationEvent;

    Ref<PanelBase> panelInfo, panelMembers, panelChat, panelEvents, panelWars, panelTreasury;

    /// Opens the alliance's page on a tab.
    static void Show(eAllianceHomeState tab);
    /// Whether the feed has something that the player hasn't seen.
    static bool HasNews();
    eAllianceHomeState State() const { return _state; }
    void SetState(eAllianceHomeState state);

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    static void ExplainSeason();
    PanelBase* PanelOf(eAllianceHomeState state) const;
    std::vector<std::string> GetSubNavigation() const;
    eAllianceHomeState TabOrInfo(eAllianceHomeState tab) const;
    void ShowTabs();
    void ChangeState(eAllianceHomeState newState, bool instant);
    void ShowNews(bool hasNews);
    Routine PollChatStatus();

    static inline bool m_hasNews = false;
    eAllianceHomeState _state = eAllianceHomeState::INFO;
};
