// A boost in PanelPopupMultiplier: who has used it and its remaining time, or a button to use it.
#pragma once

#include "engine/scene/SceneObject.h"
#include "player/rewards/AllianceBoostItem.h"

#include <functional>

class CountdownLabel;
class Label;
class Sprite;

class PanelPopupMultiplierObject : public Component
{
public:
    Ref<Sprite> spriteBkg; // background for the player's own boosts
    Ref<Label> labelName;
    Ref<CountdownLabel> labelTimer;
    Ref<SceneObject> buttonUse;

    void Describe(Fields& f) override;
    /// Shows a boost, and calls `whenOver` when its time is over.
    void EnableMultiplier(const AllianceBoostItem& boost, const std::function<void()>& whenOver);
    void OnButton_Select();

private:
    std::string m_ID;
};
