// The classes against which the chosen wrestler is strong and weak.
#pragma once

#include "engine/scene/SceneObject.h"

class CharacterDetails;
class Label;
class Sprite;

class SquadStrengths : public Component
{
public:
    Ref<Label> labelBeats, labelFears;
    Ref<Sprite> spriteBeats, spriteFears;

    void Describe(Fields& f) override;
    void Show(const CharacterDetails& details);
};
