// At home in the player's alliance: what it is, who is in it, what has happened, and its treasury. One tab for each.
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
    /// Whoever has hidden its tabs comes back to them.
    [[clang::no_destroy]] static inline constinit Event<> OnShowTabsEvent;
    /// That tab is open the next time the player comes here, or at once.
    [[clang::no_destroy]] static inline constinit Event<eAllianceHomeState> OnAllianceHomeSubNavigationEvent;

    Ref<PanelBase> panelInfo, panelMembers, panelChat, panelEvents, panelWars, panelTreasury;

    /// Opens the menu there.
    static void Show(eAllianceHomeState tab);
    /// The feed has something that he hasn't seen.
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
    eAllianceHomeState Offered(eAllianceHomeState tab) const;
    void ShowTabs();
    void ChangeState(eAllianceHomeState newState, bool instant);
    void ShowNews(bool hasNews);
    Routine PollChatStatus();

    static inline bool m_hasNews = false;
    eAllianceHomeState _state = eAllianceHomeState::INFO;
};
