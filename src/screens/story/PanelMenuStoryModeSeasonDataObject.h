// A season of a tour: its last opponent, and the player's progress. A tap leads to its episodes.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;
class Picture;
class Sprite;
class StoryModeProgressionData;

class PanelMenuStoryModeSeasonDataObject : public Component
{
public:
    Ref<Label> labelTitle;
    Ref<Sprite> spriteButton;
    Ref<Picture> textureCharacter;
    Ref<Label> labelProgress;
    Ref<SceneObject> objLocked;

    void Describe(Fields& f) override;
    void EnableSeason(const StoryModeProgressionData& story, int season);
    void OnButton_Select();
    /// The season's name with its number.
    static std::string TitleOf(int tour, int season);

private:
    int m_story = -1;
    int m_season = -1;
    bool m_locked = true;
};
