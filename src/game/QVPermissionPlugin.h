// The program's first scene: asks for the permissions that the game needs, then starts the game.
#pragma once

#include "engine/scene/Component.h"

class QVPermissionPlugin : public Component
{
public:
    void OnStarted() override;

private:
    static void StartGame();
};
