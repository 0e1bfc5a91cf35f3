/*
 * Asks the player's alliance who is online; without an alliance, nothing is sent and nobody counts
 * as online.
 */
#include "screens/chat/WhoIsThere.h"

#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "engine/scene/Time.h"
#include "screens/alliance/PanelMenuAllianceBase.h"

void WhoIsThere::AskMembersForState()
{
    constexpr double pause = 30.0;
    static double next = 0.0;
    const auto clan = PanelMenuAllianceBase::MyClan();
    if (!clan || !clan->IsChatConnected() || Time::UnscaledNow() < next) return;
    // Moves on only when a question is sent: after one at 100 s, calls before 130 s do nothing.
    next = Time::UnscaledNow() + pause;
    clan->chatHandler->AskStatus();
}

bool WhoIsThere::IsOnline(const std::string& userName)
{
    const auto clan = PanelMenuAllianceBase::MyClan();
    return clan && clan->IsMemberOnline(userName);
}
