/*
 * Keeps requests and invitations as maps from an id or name to an expiry time, and invalid
 * invitations and muted users as plain lists of ids. Expiry times come from the alliance rules
 * when an entry is made, and are checked against the rules again when it is read. Expired entries
 * stay in the maps until they are removed, replaced or cleared. The Pack and Load functions turn
 * each collection into text for the save and back.
 */
#include "social/alliance/AllianceLists.h"

#include "core/helpers/Utility.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "social/alliance/AllianceManager.h"

#include <cmath>

static constexpr size_t mostKept = 500; // entries that each list may have; older ones are dropped

static void MarkListsDirty() { PlayerSaveData::MarkDirty(eSave::ALLIANCE); }

static DateTime ExpiryAfter(int ClanRulesData::* seconds)
{
    AllianceManager* alliance = AllianceManager::Instance();
    // Without a manager, the default rules apply, so that an expiry time can still be calculated.
    const ClanRulesData rules = alliance ? alliance->ClanRules() : ClanRulesData();
    return GameManager::DateTimeNow() + TimeSpan::FromSeconds(rules.*seconds);
}

/// Whether a request or invitation has expired. If it still lasts longer than the rules allow, it was made while the
/// device's clock was ahead, and counts as expired.
static bool IsOver(const DateTime& expiry, int ClanRulesData::* seconds)
{
    // The second test also ends entries early when the rules become shorter: with the limit cut
    // from 48 to 24 hours, a request made an hour ago would last another 47 hours, and so counts
    // as expired.
    return GameManager::DateTimeNow() >= expiry || expiry > ExpiryAfter(seconds);
}

// --- Requests and invitations

bool AllianceLists::GetJoinRequestExpired(const std::string& id) const
{
    const auto request = m_requests.find(id);
    // An unknown id gives false, just like a request that still runs; GetJoinRequestValid tells
    // the two apart.
    return request != m_requests.end() && IsOver(request->second, &ClanRulesData::requestExpiryTimeInSeconds);
}

void AllianceLists::AttemptAddJoinRequest(const std::string& id)
{
    m_requests[id] = ExpiryAfter(&ClanRulesData::requestExpiryTimeInSeconds);
    MarkListsDirty();
}

bool AllianceLists::AttemptRemoveJoinRequest(const std::string& id, bool save)
{
    if (m_requests.erase(id) == 0) return false;
    if (save) MarkListsDirty();
    return true;
}

int64_t AllianceLists::SecondsToNextInvite(const std::string& userName) const
{
    const auto invite = m_invites.find(userName);
    if (invite == m_invites.end() || IsOver(invite->second, &ClanRulesData::inviteExpiryTimeInSeconds)) return 0;
    // Rounded up, so that an invitation with 0.2 seconds left gives 1. A result of 0 would make
    // GetAddInviteValid allow a new invitation too early.
    return static_cast<int64_t>(std::ceil((invite->second - GameManager::DateTimeNow()).TotalSeconds()));
}

void AllianceLists::AttemptAddInvite(const std::string& userName)
{
    m_invites.insert_or_assign(userName, ExpiryAfter(&ClanRulesData::inviteExpiryTimeInSeconds));
}

bool AllianceLists::AttemptRemoveInvite(const std::string& userName) { return m_invites.erase(userName) > 0; }

void AllianceLists::ResetRequestsInvites()
{
    m_requests.clear();
    m_invites.clear();
}

// --- Invalid invitations and muted players

void AllianceLists::AddInvalidInvite(const std::string& inviteID)
{
    if (!IsInvalidInvite(inviteID)) m_invalidInvites.push_back(inviteID);
    MarkListsDirty();
}

bool AllianceLists::IsInvalidInvite(const std::string& inviteID) const { return Contains(m_invalidInvites, inviteID); }
void AllianceLists::RemoveInvalidInvite(const std::string& inviteID) { std::erase(m_invalidInvites, inviteID); }

bool AllianceLists::IsChatBlocked(const std::string& id) const { return Contains(m_blockedUsers, id); }

bool AllianceLists::SetChatBlockedUser(const std::string& id, bool block)
{
    if (id.empty()) return false;
    MarkListsDirty();
    if (block == IsChatBlocked(id)) return false;
    if (block)
        m_blockedUsers.push_back(id);
    else
        std::erase(m_blockedUsers, id);
    return true;
}

// --- Saves

static std::string Pack(const std::vector<std::string>& ids, const char* end)
{
    std::string packed;
    // New ids are added at the end, so the oldest are skipped: of 620 ids, the loop starts at
    // index 120 and writes the last 500. The list in memory stays whole.
    for (size_t i = ids.size() > mostKept ? ids.size() - mostKept : 0; i < ids.size(); ++i) packed += ids[i] + end;
    return packed;
}

std::string AllianceLists::Pack(const Times& times)
{
    std::string packed;
    for (const auto& [key, time] : times) {
        // A key with one of these characters would be split in the wrong place when the save is
        // read, either here or at the separator between the parts of AllianceManager's text.
        const bool canBeRead = key.find_first_of("^!|") == std::string::npos;
        if (canBeRead) packed += key + "^" + time.ToText("MM/dd/yyyy HH:mm:ss") + "!";
    }
    return packed;
}

AllianceLists::Times AllianceLists::LoadTimes(const std::string& text)
{
    Times times;
    for (const std::string& entry : Text::SplitWithoutEmpty(text, "!")) {
        const std::vector<std::string> parts = Text::Split(entry, "^");
        // An entry without exactly one "^", or with an unreadable time, is skipped; the rest still
        // load.
        const std::optional<DateTime> time = parts.size() == 2 ? Utility::ParseDateTime(parts[1]) : std::nullopt;
        if (time && times.size() < mostKept) times.insert_or_assign(parts[0], *time);
    }
    return times;
}

// The leading "::" is needed, since the class's own Pack, which takes Times, hides the function
// for lists.
std::string AllianceLists::PackInvalidInvites() const { return ::Pack(m_invalidInvites, "!"); }
std::string AllianceLists::PackChatBlockedUsers() const { return ::Pack(m_blockedUsers, "^"); }
void AllianceLists::LoadInvalidInvites(const std::string& text)
{
    m_invalidInvites = Text::SplitWithoutEmpty(text, "!");
}
void AllianceLists::LoadChatBlockedUsers(const std::string& text)
{
    // Unlike the other loaders, this one adds to the list instead of replacing it, so users who
    // are already muted stay muted, and none is listed twice.
    for (const std::string& id : Text::SplitWithoutEmpty(text, "^"))
        if (!IsChatBlocked(id)) m_blockedUsers.push_back(id);
}
