// What a season pays for an alliance's place on its board. Once it is over, each member who has won points for it and
// was there to the end finds his prize in his inbox.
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
    void Look();
    void PayHelper(const std::shared_ptr<EventData>& event, const QV_GameScore& alliance);
    static void Pay(EventData& event, const QV_GameScore& alliance);

    std::set<std::string> m_asked; // leagues whose boards have told it, or are about to
    Connections m_listening;
};
