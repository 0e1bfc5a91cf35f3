// The rival of the season, shown beside its maps. The player meets him at the end.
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
    /// Shows the rival; an empty one hides the object.
    void EnableRival(const SquadInfo& rival);
    std::function<void()> OnInfo; // called by a tap on the rival
    void OnButton_Info();
};
