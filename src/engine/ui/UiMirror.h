// Mirrors the screen for right-to-left languages: widgets that are laid out at the left stand at the right, and are
// pressed there. Letters, portraits and signs change only their position, not their look. Lies on the screen's own
// object.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class UiMirror : public Component
{
public:
    /// Whether the player's language is read from the right.
    static bool IsOn();
    /// Whether the object is mirrored on the screen, so that its left side is seen at the right.
    static bool Turns(const SceneObject& object);

    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    void UpdateForLanguage();
    Connection m_language;
};

/// Keeps a panel unmirrored, since it belongs to something in the scene behind it.
class KeepsSides : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    Connection m_language;
};
