// Flies the camera into the arena during the count-down, so that it arrives with the bell. Its clips end at the view
// with which a round begins. The fight's steps only begin and end the flight; everything between concerns the picture
// alone.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class LegacyAnimation;

class IntroFlight : public Component
{
public:
    /// Holds the camera at the beginning of the clip.
    void Await(const std::string& clip);
    void Begin();
    void End();

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Ref<LegacyAnimation> m_cameraAnim;
    std::string m_clip;       // the clip that moves the camera; empty while there is no flight
    Ref<SceneObject> m_mount; // the object that the flight's clip moves, and the camera with it
};
