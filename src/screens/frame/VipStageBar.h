// Shows how far the player has come with the VIP pass; hidden for players who never had one. A tap opens the details.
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
    Ref<SceneObject> objVipStage; // contains the whole bar
    Ref<Sprite> m_VipBadge;
    Ref<Label> labelVipTitle; // the name of the pass, or that it has expired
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
