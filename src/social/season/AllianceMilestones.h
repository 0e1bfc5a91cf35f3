// What an alliance earns together in an event: whoever crosses a limit tells it to the others, and the game of each
// member who has won points for it puts the reward into his inbox, once.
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
    /// What an event sends to inboxes once it is over. In milliseconds since 1970; 0: for ever.
    static int64_t ClaimableUntil(const EventData& event);

private:
    void Share(const EventData& event, const std::vector<RwdData>& reached);
    void AskStandings();
    void Look();
    std::vector<size_t> Unpaid(const EventData& event) const;
    void Claim(EventData& event) const;

    std::set<std::string> m_settled; // leagues that are over, whose points the servers have told
    // Leagues whose servers are telling whether he has helped, or have said that he hasn't.
    std::set<std::string> m_asked;
    double m_nextAsk = 0.0; // in real seconds since the start
    Connections m_listening;
};
