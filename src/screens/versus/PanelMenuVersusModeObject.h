// A card of the versus hub, for one way to play.
#pragma once

#include "engine/scene/Component.h"
#include "game/kinds/eVersusMode.h"

#include <string>

class Label;
class Picture;

class PanelMenuVersusModeObject : public Component
{
public:
    Ref<Picture> textureBackground;
    Ref<Label> labelName;
    Ref<SceneObject> objLocked;
    Ref<Label> labelLocked;
    Ref<SceneObject> objTag; // something waits there
    Ref<Label> labelTag;
    Ref<Sprite> objButtonEnter;

    void Describe(Fields& f) override;
    /// At that place of the strip.
    void EnableEvent(eVersusMode mode, float offset);
    /// Empty for none.
    void EnableTag(const std::string& tag);
    void DisableEvent();
    eVersusMode Mode() const { return _mode; }
    void OnButton_Select();

private:
    eVersusMode _mode = eVersusMode::NONE;
};
