// One kind of loot case in the vault: how many the player has, or how far he is from the next one. A tap opens it.
#pragma once

#include "engine/scene/Component.h"
#include "items/kinds/GachaType.h"

class CountdownLabel;
class Gacha;
class Label;
class PanelMenuItemObject;
class ProgressBar;
class SceneObject;

class PanelMenuLootObject : public Component
{
public:
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelName;
    // One of the three.
    Ref<ProgressBar> barShards;
    Ref<CountdownLabel> countdown;
    Ref<SceneObject> objOpen;
    Ref<Label> labelShards;

    void Describe(Fields& f) override;
    void EnableGacha(const Gacha& gacha);
    void OnButton_Select();

private:
    GachaType m_type{};
};
