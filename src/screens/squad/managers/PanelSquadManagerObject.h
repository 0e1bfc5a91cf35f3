// A team manager's picture, name and progress, shown beside the list of managers and beside the manager's details.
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
