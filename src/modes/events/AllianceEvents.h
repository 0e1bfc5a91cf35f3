// Events whose points members of an alliance earn together.
#pragma once

class EventData;

namespace AllianceEvents {

bool IsOne(const EventData& event);

}
