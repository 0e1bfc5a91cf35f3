// One multiplier in PanelPopupMultiplier: whose it is, how much time it has, and, while it waits, the button that lets
// it run.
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
    Ref<Sprite> spriteBkg; // of his own
    Ref<Label> labelName;
    Ref<CountdownLabel> labelTimer;
    Ref<SceneObject> buttonUse;

    void Describe(Fields& f) override;
    /// Until its time is over.
    void EnableMultiplier(const AllianceBoostItem& boost, const std::function<void()>& whenOver);
    void OnButton_Select();

private:
    std::string m_ID;
};
