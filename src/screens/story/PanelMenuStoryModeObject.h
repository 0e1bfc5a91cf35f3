// A card of PanelMenuStory: a story that can be played, or one that is still to come.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;
class Picture;
class StoryModeProgressionData;
class Widget;

class PanelMenuStoryModeObject : public Component
{
public:
    Ref<Label> labelName, labelInfo;
    Ref<Picture> textureCharacter; // who waits at the season's end
    Ref<Widget> widgetCard;
    Ref<SceneObject> objUnavailable, objLocked;

    void Describe(Fields& f) override;
    void EnableMode(const StoryModeProgressionData& story, const std::string& name, const std::string& info,
                    bool isMain);
    /// There will be more.
    void ShowComingSoon();
    void OnButton_Select();

private:
    int m_story = -2; // none
    bool m_locked = false;
};
