// A card of the versus hub, for one mode.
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
    Ref<SceneObject> objTag; // a tag that is shown if something new waits for the player in this mode
    Ref<Label> labelTag;
    Ref<Sprite> objButtonEnter;

    void Describe(Fields& f) override;
    /// Shows the card of this mode. `offset` is its place in the row of cards, in units of the layout.
    void EnableEvent(eVersusMode mode, float offset);
    /// Shows a tag on the card; an empty text hides it.
    void EnableTag(const std::string& tag);
    void DisableEvent();
    eVersusMode Mode() const { return _mode; }
    void OnButton_Select();

private:
    eVersusMode _mode = eVersusMode::NONE;
};
