// The name of a team manager's rank, in a frame of its colour.
// At rest: a layout with one.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;
class Sprite;
enum class eTeamManagerRank : int;

class ManagerRankObject : public Component
{
public:
    Ref<Sprite> MgrFrame;
    Ref<Label> MgrRankName;

    void Describe(Fields& f) override;
    void SetManagerRankObject(eTeamManagerRank tier);
};
