// What the analytics service gets: who sends, and the events with their ids, times and sessions.
#pragma once

#include "services/analytics/pipeline/EventStore.h"

struct QVAEventData;

namespace BatchBuilder {

/// As the store keeps an event's own texts.
std::string SerializeEvent(const QVAEventData& event);

struct Body
{
    std::string json;
    size_t included = 0; // events; one that can't be read is logged and left out
};
Body Build(const std::vector<EventRecord>& events, const std::string& topic);

}
