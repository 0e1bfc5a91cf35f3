// Rewards that an alliance earns together in an event. The game of the member whose points cross a limit tells the
// others, and the game of each member who has won points for it puts the reward into that member's inbox, once.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Ref.h"

#include <cstdint>
#include <set>
#include <string>
#include <vector>

class EventData;
struct RwdData;

class AllianceMilestones : public Tracked
{
public:
    AllianceMilestones();
    /// Returns until when the event's rewards stay in inboxes, in milliseconds since 1970; 0: for ever.
    static int64_t ClaimableUntil(const EventData& event);

private:
    void Share(const EventData& event, const std::vector<RwdData>& reached);
    void AskStandings();
    void PayReachedRewards();
    std::vector<size_t> Unpaid(const EventData& event) const;
    void Claim(EventData& event) const;

    std::set<std::string> m_settled; // leagues that are over and whose final points are known
    // Leagues for which the servers were asked whether the player has contributed, and that have no answer yet or a
    // negative one.
    std::set<std::string> m_asked;
    double m_nextAsk = 0.0; // when the standings are asked for again, in real seconds since the start
    Connections m_listening;
};
