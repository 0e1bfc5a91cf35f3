// A team manager as he stands beside his list and his details: his picture, who he is and how far he has come.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;
class Picture;
class Sprite;
class TeamManager;

class PanelSquadManagerObject : public Component
{
public:
    Ref<Picture> textureManager;
    Ref<Label> labelName, labelInfo, labelClass, labelRank;
    Ref<Sprite> spriteType;

    void Describe(Fields& f) override;
    void Show(const TeamManager& manager, bool isOwned);
};
