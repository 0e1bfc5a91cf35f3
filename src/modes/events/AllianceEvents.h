// Events whose points members of an alliance earn together.
#pragma once

#include "engine/base/Event.h"

#include <functional>

class EventData;

namespace AllianceEvents {

bool IsOne(const EventData& event);

/// Whether he has won points for his alliance there: others aren't paid what it reaches. Set by who counts them.
std::function<bool(const EventData&)>& HasHelped();
[[clang::no_destroy]] inline constinit Event<> OnHelped;

}
