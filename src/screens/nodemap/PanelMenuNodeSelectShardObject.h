// Shows beside a map how many shards are missing to the next loot case of the mode. Won shards fly here. If a case is
// full, a tap opens it.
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
    Ref<Label> labelName, labelCount;
    Ref<ProgressBar> barCount;
    Ref<Badge> objCollect;     // the number of cases that can be opened
    Ref<SceneObject> objTween; // the flying shards
    Ref<Label> labelTween;
    Ref<Sprite> spriteShard, spriteTween;

    void Describe(Fields& f) override;
    /// Shows how many shards the player has, without the `earned` ones, which are counted later.
    void SetShards(eGameMode mode, int earned);
    /// Lets shards fly here from a place in the world. Ends when they are counted.
    Routine TallyShards(Vec3 from, int earned);
    void OnButton_Collect();

private:
    void ShowCount(float shards);

    GachaType m_type{};
    int m_limit = 1;
};
