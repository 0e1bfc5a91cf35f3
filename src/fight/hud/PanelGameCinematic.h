// The picture frame around a great move, with its name.
#pragma once

#include "engine/base/Event.h"

#include <string>

// At rest: the screen.
class PanelGameCinematic
{
public:
    static Event<const std::string&, bool>& OnShowCinematicEvent;
    static Event<bool>& OnHideCinematicEvent;
};
