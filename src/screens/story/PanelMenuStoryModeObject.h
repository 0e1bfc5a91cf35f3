// A card of PanelMenuStory: a story that can be played, or one that is still to come.
#pragma once

#include "engine/scene/SceneObject.h"

class EpisodeDifficulty;
class Label;
class Picture;
class SeasonData;
class StoryModeProgressionData;
class Widget;

class PanelMenuStoryModeObject : public Component
{
public:
    static constexpr float cardWidth = 620.0f; // with the room around it

    Ref<Label> labelName, labelInfo;
    Ref<Picture> textureCharacter; // who waits at the season's end
    Ref<Widget> widgetCard;
    Ref<SceneObject> objUnavailable, objLocked;
    Ref<SceneObject> objNext; // around the one in which he goes on

    void Describe(Fields& f) override;
    /// The main one is what the player most likely wants.
    virtual void EnableMode(const StoryModeProgressionData& story, bool isMain);
    /// There will be more.
    void ShowComingSoon();
    virtual void OnButton_Select();
    /// The room that it takes.
    virtual float Width() const { return cardWidth; }

    int Index() const { return m_story; }
    /// On which the season ends. Null where nobody has written it.
    static EpisodeDifficulty* LastMap(const SeasonData& season);

protected:
    static constexpr int none = -2;

    int m_story = none;
    bool m_locked = false;
};
