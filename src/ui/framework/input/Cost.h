// Tells that the button around it takes something from the player: Enter never chooses such a one for him.
#pragma once

#include "engine/scene/Component.h"

class Cost : public Component
{
public:
    /// Not while it says "Free".
    virtual bool IsDue() const = 0;
};
