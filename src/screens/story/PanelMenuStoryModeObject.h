// A card of PanelMenuStory, for a story that can be played or one that is still to come.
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
    float cardWidth = 0.0f; // the card's width with the space around it, in units; the layout sets it
    Ref<Label> labelName, labelInfo;
    Ref<Picture> textureCharacter; // the last opponent of the season
    Ref<Picture> textureOwn;       // the player's best man; null on cards of tours
    Ref<Widget> widgetCard;
    Ref<SceneObject> objUnavailable, objLocked;
    Ref<SceneObject> objNext; // marks the story that the player should go on with

    void Describe(Fields& f) override;
    /// Shows a story. `isMain` highlights the card, if it is the story that the player most likely wants to play.
    virtual void EnableMode(const StoryModeProgressionData& story, bool isMain);
    /// Shows that later versions will bring more stories.
    void ShowComingSoon();
    virtual void OnButton_Select();
    /// The width that the card needs.
    virtual float Width() const { return cardWidth; }

    int Index() const { return m_story; }
    /// Returns the last map of a season; null if the season has none.
    static EpisodeDifficulty* LastMap(const SeasonData& season);

protected:
    void ShowOwn();

    static constexpr int none = -2;

    int m_story = none;
    bool m_locked = false;
};
