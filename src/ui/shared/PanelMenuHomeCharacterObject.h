// The names, class, stars and rating of the wrestler on the stage behind a screen.
#pragma once

#include "engine/scene/SceneObject.h"

class CharacterDetails;
class Grid;
class Label;
class Sprite;

class PanelMenuHomeCharacterObject : public Component
{
public:
    Ref<Label> labelName, labelNickname, labelClass, labelRating;
    Ref<Sprite> spriteType;
    Ref<Grid> gridStars;
    Ref<SceneObject> objHero;
    Ref<Sprite> spriteHero;

    void Describe(Fields& f) override;
    void EnableCharacter(const CharacterDetails& details);
};
