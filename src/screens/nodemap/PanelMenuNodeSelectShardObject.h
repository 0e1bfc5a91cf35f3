// How far the player is from the next loot case of a mode, beside its maps. Whoever has won a fight sees its shards
// arrive; a full one opens with a tap.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/kinds/GachaType.h"

class Badge;
class Label;
class ProgressBar;
class Sprite;
enum class eGameMode : int;

class PanelMenuNodeSelectShardObject : public Component
{
public:
    Ref<Label> labelCount;
    Ref<ProgressBar> barCount;
    Ref<Badge> objCollect;     // cases to be opened
    Ref<SceneObject> objTween; // shards on their way
    Ref<Label> labelTween;
    Ref<Sprite> spriteShard, spriteTween;

    void Describe(Fields& f) override;
    /// As it was before so many of them came.
    void SetShards(eGameMode mode, int earned);
    /// From a place in the world. Ends once they are counted.
    Routine TallyShards(Vec3 from, int earned);
    void OnButton_Collect();

private:
    void ShowCount(float shards);

    GachaType m_type{};
    int m_limit = 1;
};
