/*
 * Switches between searching for an alliance, founding one and private chats, with at most one of
 * the three panels enabled by this page. The state survives hiding the page and returns to NONE
 * once the player has joined or founded an alliance. ChangeState moves between tabs, while
 * enabling and disabling the page act on the panel of the remembered tab.
 */
#include "screens/alliance/PanelMenuAllianceJoin.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "screens/chat/PrivateChats.h"
#include "ui/framework/PanelMenuSubNavigation.h"

LISTED_COMPONENT(PanelMenuAllianceJoin);

void PanelMenuAllianceJoin::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, panelSearch, panelCreate, panelChat);
    SKIPPED(f, _state);
}

void PanelMenuAllianceJoin::InitializePanel()
{
    panelSearch->Initialize(false);
    panelCreate->Initialize(false);
    panelChat->Initialize(false);
    // NONE disables the open tab, so the next visit begins with JOIN. The handlers stay until the
    // page is destroyed, not just while it is visible.
    const auto beginAnew = [this](const auto&...) { ChangeState(eAllianceJoinState::NONE, true); };
    untilDestroyed.Add(AllianceManager::OnJoinedClan, this, beginAnew);
    untilDestroyed.Add(AllianceManager::OnCreatedClan, this, beginAnew);
}

/// Opens the tab that the player used last, since the player may only have left to get the money for founding an
/// alliance.
void PanelMenuAllianceJoin::PrepareEnablePanel(bool instant)
{
    // A remembered tab is enabled directly, because ChangeState returns early if the state stays
    // the same.
    if (_state == eAllianceJoinState::NONE)
        ChangeState(eAllianceJoinState::JOIN, instant);
    else
        PanelOf(_state)->Enable(instant);
    // The order of the titles must match eAllianceJoinState, since the index of a tab is cast to
    // it: 0 is JOIN, 1 is CREATE and 2 is CHAT.
    PanelMenuSubNavigation::OnSubNavigationNavEvent(
        static_cast<int>(_state),
        {Texts::Get("k_ALLIANCE_AL_JOIN_TITLE"), Texts::Get("k_ALLIANCE_AL_CREATE_TITLE"), Texts::Get("k_CHAT_TAB")},
        [this](int tab) {
            ChangeState(static_cast<eAllianceJoinState>(tab), false);
            return true;
        });
    MarkTalks();
    sinceFilled.Add(QV_AsyncMultiplayer::OnChatMessageReceivedEvent, this, [this](const auto&) { MarkTalks(); });
}

void PanelMenuAllianceJoin::MarkTalks() const
{
    using enum eAllianceJoinState;
    // The chat tab gets no mark while it is open, even if messages are new.
    const bool isNew = _state != CHAT && PrivateChats::NewCount() > 0;
    PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(static_cast<int>(CHAT), isNew ? -1 : 0);
}

void PanelMenuAllianceJoin::PrepareDisablePanel(bool instant)
{
    if (_state != eAllianceJoinState::NONE) PanelOf(_state)->Disable(instant);
}

const Ref<PanelBase>& PanelMenuAllianceJoin::PanelOf(eAllianceJoinState state) const
{
    using enum eAllianceJoinState;
    // Every state other than JOIN and CREATE gives the chat, even NONE, so callers must check for
    // NONE first.
    return state == JOIN ? panelSearch : state == CREATE ? panelCreate : panelChat;
}

void PanelMenuAllianceJoin::ChangeState(eAllianceJoinState newState, bool instant)
{
    using enum eAllianceJoinState;
    if (newState == _state) return;
    if (_state != NONE) PanelOf(_state)->Disable(instant);
    if (newState != NONE) PanelOf(newState)->Enable(instant);
    // Must be set before MarkTalks, which reads it. A hidden page leaves the marks alone, as the
    // tabs are shared with other pages.
    _state = newState;
    if (Object().IsActive()) MarkTalks();
}
