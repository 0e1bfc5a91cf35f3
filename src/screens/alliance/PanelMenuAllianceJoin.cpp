#include "screens/alliance/PanelMenuAllianceJoin.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "ui/framework/PanelMenuSubNavigation.h"

LISTED_COMPONENT(PanelMenuAllianceJoin);

void PanelMenuAllianceJoin::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, panelSearch, panelCreate);
    SKIPPED(f, _state);
}

void PanelMenuAllianceJoin::InitializePanel()
{
    panelSearch->Initialize(false);
    panelCreate->Initialize(false);
}

void PanelMenuAllianceJoin::PrepareEnablePanel(bool instant)
{
    ChangeState(eAllianceJoinState::JOIN, instant);
    PanelMenuSubNavigation::OnSubNavigationNavEvent(
        0, {Texts::Get("k_ALLIANCE_AL_JOIN_TITLE"), Texts::Get("k_ALLIANCE_AL_CREATE_TITLE")}, [this](int tab) {
            ChangeState(static_cast<eAllianceJoinState>(tab), false);
            return true;
        });
}

void PanelMenuAllianceJoin::PrepareDisablePanel(bool instant) { ChangeState(eAllianceJoinState::NONE, instant); }

void PanelMenuAllianceJoin::ChangeState(eAllianceJoinState newState, bool instant)
{
    using enum eAllianceJoinState;
    if (newState == _state) return;
    if (_state != NONE) (_state == JOIN ? panelSearch : panelCreate)->Disable(instant);
    if (newState != NONE) (newState == JOIN ? panelSearch : panelCreate)->Enable(instant);
    _state = newState;
}
