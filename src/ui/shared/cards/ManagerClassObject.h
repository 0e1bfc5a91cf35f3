// The sign and the name of a class of team managers.
// At rest: a layout with one.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;
class Sprite;
enum class eTeamManagerClass : int;

class ManagerClassObject : public Component
{
public:
    Ref<Sprite> classImg;
    Ref<Label> classNameText;

    void Describe(Fields& f) override;
    void SetClassIcon(eTeamManagerClass type);
};
