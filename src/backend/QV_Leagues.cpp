/*
 * Keeps the list of leagues that the player may see and follows their status. Data from the
 * backend enters through AddLeague, which refuses bad ids, merges news into the league already
 * listed and admits a new one only if it fits this game and device or the player takes part in it.
 * A status changes there or, as time passes, in Update; both raise the same event with the
 * previous status.
 */
#include "backend/QV_Leagues.h"

#include "backend/VXLeague.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"

#include <algorithm>

/// Returns false for texts that can't be a league's id, such as "QV" and "QVnull", which servers have sent by mistake.
bool QV_Leagues::IsId(const std::string& id)
{
    // Lower case makes "QVNull" fail like "QVnull", while "QV" alone leaves an empty name.
    const std::string name = Text::ToLower(Text::Replace(id, "QV", ""));
    return !name.empty() && !Text::Contains(name, "null");
}

/// Whether the backend has given the player a rank in the league, which means that the player may take part.
static bool IsRanked(const QV_League& league)
{
    return std::ranges::any_of(league.leaderboardConfigs, [](const QV_LeaderboardConfig& board) {
        return board.you && board.you->totalEntries > 0;
    });
}

bool QV_Leagues::TakesPart(const std::string& league) const
{
    return existingLeagues.contains(league) || pastLeagues.contains(league);
}

QV_Leagues::QV_Leagues()
{
    // The handler captures this object, so it must not run after the object is gone.
    m_language = Texts::Changed().Connect([this] {
        for (const League& league : m_leagues) league->Translate();
    });
}

QV_Leagues::League QV_Leagues::AddLeague(const VXLeague& league, int64_t now)
{
    if (!IsId(league.id) || league.startTimeStamp <= 0) return nullptr;
    League known = GetLeague(league.id);
    const bool isNew = !known;
    if (isNew) known = std::make_shared<QV_League>();
    known->CopyFrom(league, now);
    if (isNew) {
        // Runs after CopyFrom, since a new record is blank until then. Only new leagues are
        // tested: one that is already listed stays, whatever the update says.
        if (!known->IsValidLeague(game, device) && !TakesPart(league.id)) return nullptr;
        m_leagues.push_back(known);
    }
    known->IsInExisting = existingLeagues.contains(league.id);
    // This line can only turn eligibility on; a value that is already true survives news without a
    // rank.
    known->bIsEligible = known->bIsEligible || TakesPart(league.id) || IsRanked(*known);
    const QV_LeagueStatus before = known->Status();
    // The league is in the list by now, so listeners can find it with GetLeague.
    if (known->SetStatus(QV_League::GetStatus(league, now)) && before != QV_LeagueStatus::None)
        OnLeagueStatusChangedEvent(known, before);
    return known;
}

QV_Leagues::League QV_Leagues::GetLeague(const std::string& league) const
{
    const auto found = std::ranges::find_if(m_leagues, [&](const League& each) { return each->id == league; });
    return found == m_leagues.end() ? nullptr : *found;
}

void QV_Leagues::Drop(const std::function<bool(const QV_League&)>& which)
{
    std::erase_if(m_leagues, [&](const League& league) { return which(*league); });
}

std::map<std::string, std::string> QV_Leagues::GetLeagueHashCode() const
{
    std::map<std::string, std::string> codes;
    for (const League& league : m_leagues)
        if (!league->LeagueHashCode.empty()) codes[league->id] = league->LeagueHashCode;
    return codes;
}

void QV_Leagues::Update(int64_t now)
{
    const std::vector<League> leagues = m_leagues; // a copy, since listeners may add leagues
    for (const League& league : leagues) {
        const QV_LeagueStatus before = league->Status();
        if (league->Update(now)) OnLeagueStatusChangedEvent(league, before);
    }
}
