// One line about the opponents in the team builder: how many of them belong to a class, or how many are men or women.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;
class Sprite;
enum class eCharacterColors : int;

class PanelMenuSquadSelectOpponentObject : public Component
{
public:
    Ref<Sprite> spriteType;
    Ref<Sprite> spriteBorder;
    Ref<Label> labelCount;

    void Describe(Fields& f) override;
    void SetOpponent(eCharacterColors classType, int count);
    void SetOpponent(int count);
};
