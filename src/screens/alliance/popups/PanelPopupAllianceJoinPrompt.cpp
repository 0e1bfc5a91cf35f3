/*
 * Decides whether the recommendation to join an alliance is due, opens it, and reports which way
 * the player left it. The time of the last showing is kept by a CoolDown, so callers may ask as
 * often as they like.
 */
#include "screens/alliance/popups/PanelPopupAllianceJoinPrompt.h"

#include "backend/async/QV_ServerLayer.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "game/GameManager.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "services/analytics/Reports.h"
#include "services/utilities/CoolDown.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupAllianceJoinPrompt);

void PanelPopupAllianceJoinPrompt::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, &PanelPopupAllianceJoinPrompt::OnButton_Join);
}

bool PanelPopupAllianceJoinPrompt::ShowAlliancePopup()
{
    // Checked before the cool-down, so that a call that can't show the popup doesn't use up the
    // interval.
    if (!QV_ServerLayer::IsEnabled() || NavigationBadges::IsLocked(NavigationState::ALLIANCE) ||
        PanelMenuAllianceBase::MyClan())
        return false;
    constexpr float secondsPerHour = 3600.0f;
    const float hours = GameVariables::Instance().m_allianceData.AllianceJoinPopupInterval;
    // The interval is given in hours and may be a fraction: 1.5 hours become 5400 seconds.
    const CoolDown pause{"ALLIANCE_POPUP_LAST_SHOWN", static_cast<int64_t>(hours * secondsPerHour)};
    const int64_t now = GameManager::TimeInSeconds();
    if (!pause.IsOver(now)) return false;
    // Begins before the popup opens, so the interval runs even if opening fails.
    pause.Begin(now);
    return static_cast<bool>(Popups::Open<PanelPopupAllianceJoinPrompt>());
}

void PanelPopupAllianceJoinPrompt::OnButton_Close()
{
    Reports::Record("Alliance_JoinPoppup", {{"choice", "Exit"}});
    PopUpBase::OnButton_Close();
}

void PanelPopupAllianceJoinPrompt::OnButton_Join()
{
    Reports::Record("Alliance_JoinPoppup", {{"choice", "Join"}});
    // Asks for the alliance screen first and closes the popup afterwards.
    PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::ALLIANCE);
    ClosePopup(true);
}
