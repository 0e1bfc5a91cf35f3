// The leagues that the player knows of, in the order in which they became known. EventData notes which of their prizes
// were paid.
#pragma once

#include "backend/QV_League.h"
#include "engine/base/Event.h"

#include <functional>
#include <map>
#include <set>

class QV_Leagues
{
public:
    using League = std::shared_ptr<QV_League>;
    QV_Leagues();

    /// Raised when a league's status has changed, with the previous status. Not raised when a league gets its first
    /// one.
    Event<const League&, QV_LeagueStatus> OnLeagueStatusChangedEvent;

    std::string game, device; // this game and this device; leagues that are meant for others are left out
    std::set<std::string> existingLeagues, pastLeagues; // ids of leagues in which the player takes part, or took part

    /// Whether a league's id may look like this text.
    static bool IsId(const std::string& id);
    /// Adds a league, or updates the one with the same id. Returns null if the league isn't meant for the player.
    League AddLeague(const VXLeague& league, int64_t now);
    /// Returns the league with this id; null if there is none.
    League GetLeague(const std::string& league) const;
    const std::vector<League>& All() const { return m_leagues; }
    void Drop(const std::function<bool(const QV_League&)>& which);

    /// Returns a hash code for each known league. The league service then only sends leagues that have changed.
    std::map<std::string, std::string> GetLeagueHashCode() const;

    /// Updates the status of all leagues by the clock.
    void Update(int64_t now);

private:
    bool TakesPart(const std::string& league) const;

    std::vector<League> m_leagues;
    Connection m_language;
};
