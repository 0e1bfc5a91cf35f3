// Knows the player at the game's server: logs him in while the game starts.
#pragma once

#include "engine/scene/Component.h"

// At rest: the server. Everybody plays with a profile of his own device.
class AsyncGameManager : public Component
{
public:
    void OnStarted() override;
};
