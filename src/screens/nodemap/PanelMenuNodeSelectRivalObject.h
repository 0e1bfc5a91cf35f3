// The rival of the season, beside its maps: the player meets him at the end.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Grid;
class Label;
class Picture;
struct SquadInfo;

class PanelMenuNodeSelectRivalObject : public Component
{
public:
    Ref<Picture> textureCharacter;
    Ref<Label> labelCharacter;
    Ref<Grid> gridStars;

    void Describe(Fields& f) override;
    /// Nobody hides it.
    void EnableRival(const SquadInfo& rival);
    std::function<void()> OnInfo; // a tap on him
    void OnButton_Info();
};
