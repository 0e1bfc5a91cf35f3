// The leagues that the player knows of, in the order in which he heard of them.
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

    /// With the status before. A league's first one is no change.
    Event<const League&, QV_LeagueStatus> OnLeagueStatusChangedEvent;

    std::string game, device;                           // for which leagues must be meant
    std::set<std::string> existingLeagues, pastLeagues; // ids of those in which the player takes part, and took part

    /// A league may be called so.
    static bool IsId(const std::string& id);
    /// Refreshes the one with the same id. Null for one that isn't meant for the player.
    League AddLeague(const VXLeague& league, int64_t now);
    /// Null where there is none.
    League GetLeague(const std::string& league) const;
    const std::vector<League>& All() const { return m_leagues; }
    void Drop(const std::function<bool(const QV_League&)>& which);

    /// By id: the service that has sent them tells by it what it needn't send again.
    std::map<std::string, std::string> GetLeagueHashCode() const;

    /// Leagues begin and end.
    void Update(int64_t now);

private:
    bool TakesPart(const std::string& league) const;

    std::vector<League> m_leagues;
    Connection m_language;
};
