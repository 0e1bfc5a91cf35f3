// The program's first scene: asks for what the device lets the game do, then the game begins.
#pragma once

#include "engine/scene/Component.h"

class QVPermissionPlugin : public Component
{
public:
    void OnStarted() override;

private:
    static void StartGame();
};
