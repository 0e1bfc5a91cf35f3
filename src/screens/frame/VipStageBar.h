// How far the player has come with his VIP pass. Nobody sees it who never had one. A tap tells all about it.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

class Label;
class ProgressBar;
class SceneObject;
class Sprite;

class VipStageBar : public Component
{
public:
    Ref<SceneObject> objVipStage; // all of it
    Ref<Sprite> m_VipBadge;
    Ref<Label> labelVipTitle; // which pass it is, or that it has run out
    Ref<Label> labelVipStageNo, labelVipStagePoints;
    Ref<ProgressBar> barVipPoints;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override { m_listening.Clear(); }
    void OnButton_VIPHud();

private:
    void UpdateVipPass();

    Connections m_listening;
};
