// A stage of the VIP pass: the points that it needs, and its rewards.
#pragma once

#include "engine/scene/SceneObject.h"

class Grid;
class Label;
struct VipPointStageData;

class PanelPopupVipStageObject : public Component
{
public:
    Ref<Label> labelStage, labelVipPoints;
    Ref<Grid> gridRewards;

    void Describe(Fields& f) override;
    void EnableStageRewards(const VipPointStageData& stage);
};
