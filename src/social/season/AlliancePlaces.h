// Rewards for an alliance's place in a season. Once the season is over, each member who has won points for it and was a
// member until the end gets the reward in their inbox.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Ref.h"

#include <memory>
#include <set>
#include <string>

class EventData;
struct QV_GameScore;

class AlliancePlaces : public Tracked
{
public:
    AlliancePlaces();

private:
    void PayPlaces();
    void PayIfPlayerHelped(const std::shared_ptr<EventData>& event, const QV_GameScore& alliance);
    static void Pay(EventData& event, const QV_GameScore& alliance);

    std::set<std::string> m_asked; // leagues whose boards were requested or have been read
    Connections m_listening;
};
