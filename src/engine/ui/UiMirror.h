// For those who read from the right, the screen is mirrored: what is laid out at the left stands at the right, and is
// pressed there. Letters, portraits and signs change their places only: they look as they always do, and so do their
// painters' quads. Lies on the screen's own object.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class UiMirror : public Component
{
public:
    /// Whether the player's language is read from the right.
    static bool IsOn();
    /// Whether what lies at the object's left is seen at its right.
    static bool Turns(const SceneObject& object);

    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    void FollowLanguage();
    Connection m_language;
};

/// Holds a panel out of it, which has to do with what stands behind the screen.
class KeepsSides : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    Connection m_language;
};
