// A place on the menu's stage for a wrestler in one of the stage's views. The player can turn the wrestler.
#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/shared/MenuManager.h"

class MenuCharacterBase : public Component
{
public:
    MenuManager::CameraState State = MenuManager::CameraState::NONE;
    bool Opponent = false;

    /// Turns the wrestler when the player drags by this many pixels to the right.
    void SetRotation(float pixels);
    void ResetRotation();
    /// Mirrors the direction in which the wrestler looks. Called when the object has been moved to the other side of
    /// the stage.
    void Mirror();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    Quat rotBase{1.0f, 0.0f, 0.0f, 0.0f};
    float dragSpeed = 0.0f; // speed of the turn, in degrees per second
};
