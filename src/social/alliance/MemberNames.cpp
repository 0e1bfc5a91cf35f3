/*
 * Recognises users across changes of name, by the backend for the player and by the member's
 * record for others.
 */
#include "social/alliance/MemberNames.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "social/alliance/AllianceManager.h"

using Backend = QV_AsyncMultiplayer;

std::function<bool(const std::string&)> MemberNames::NameMatcherFor(const std::string& userName)
{
    const auto clan = AllianceManager::MyClan();
    return [userName, isPlayer = Backend::IsMatched(userName),
            member = clan ? clan->GetMember(userName) : nullptr](const std::string& name) {
        return name == userName || (isPlayer && Backend::IsMatched(name)) || (member && member->IsMatched(name));
    };
}

bool MemberNames::HasLeft(const QV_Clan* clan, const std::string& userName)
{
    // A timestamp of 0 means that the members aren't known yet; without this check, everybody
    // could seem to have left.
    return clan && clan->MembersRefreshTimestamp != 0 && !clan->HasMember(userName);
}
