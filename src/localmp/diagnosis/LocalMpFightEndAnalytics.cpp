/*
 * Sends one analytics record for a finished match, with the link, both fighters, the result and
 * the duration. ArmForNewMatch must come before each match, because the first report uses up the
 * flag and later ones do nothing until it is set again.
 */
#include "localmp/diagnosis/LocalMpFightEndAnalytics.h"

#include "engine/base/EnumTable.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "localmp/session/LocalMpSessionService.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/Reports.h"

#include <cmath>
#include <fmt/format.h>

namespace {

bool isArmed = false;

std::string FighterInfo(int player)
{
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    const CharacterDetails* who = fighter ? fighter->m_CharacterDetailsRef.Get() : nullptr;
    if (!who) return {};
    // Health below 0 counts as 0, and the rest is rounded up below, so a fighter who survives with
    // 0.2 is reported with 1 and not as beaten.
    const float health = fighter->m_healthManager ? std::max(fighter->m_healthManager->m_CurrentHealth, 0.0f) : 0.0f;
    return fmt::format("{}|{}|{}|{}|{}", EnumText(who->m_eNames), EnumText(who->m_characterRarity), who->m_CharRating,
                       who->m_currentRank, static_cast<int>(std::ceil(health)));
}

void Report(const LocalMpSessionService& session, const char* result)
{
    const LevelManager* level = LevelManager::_instance.Get();
    const double seconds = level ? level->GetFightSeconds() : 0.0;
    // The exchange stands first so that the flag is cleared even when the duration is 0 and
    // nothing is sent. Without a LevelManager the duration is 0 too, so reports must come while it
    // still exists.
    if (!std::exchange(isArmed, false) || seconds <= 0.0) return;
    const bool isWifi = session.Info().TransportKind == LocalTransportKind::Wifi;
    Reports::Record("OnLocalMatchEnd", {{"link", isWifi ? "Wifi" : "Bluetooth"},
                                        {"player", FighterInfo(1)},
                                        {"opponent", FighterInfo(2)},
                                        {"result", result},
                                        {"seconds", fmt::format("{:.3f}", seconds)}});
}

}

void LocalMpFightEndAnalytics::ArmForNewMatch() { isArmed = true; }

void LocalMpFightEndAnalytics::ReportCompleted(const LocalMpSessionService& session, bool hasWon)
{
    Report(session, hasWon ? "Win" : "Lost");
}

void LocalMpFightEndAnalytics::ReportNoWinner(const LocalMpSessionService& session)
{
    const LocalMpSessionInfo& info = session.Info();
    // Only a match ended on this device with the link intact is a "Quit"; all other endings
    // without a winner are a "Disconnect".
    Report(session, info.LocalEndedMatch && !info.LocalEndedOnLostLink ? "Quit" : "Disconnect");
}
