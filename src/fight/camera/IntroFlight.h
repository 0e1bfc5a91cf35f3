// Flies the camera into the arena during the count-down, so that it arrives with the bell. Its clips end at the view
// that a round begins with. A fight's steps only begin and end it: what lies between them belongs to the picture alone.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class LegacyAnimation;

class IntroFlight : public Component
{
public:
    /// Waits where that clip begins.
    void Await(const std::string& clip);
    void Begin();
    void End();

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Ref<LegacyAnimation> m_cameraAnim;
    std::string m_clip;       // empty: it isn't in the air
    Ref<SceneObject> m_mount; // what the clips move
};
