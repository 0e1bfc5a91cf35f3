// One ability in PanelPopUpAbility: its name, when it begins and what it does.
#pragma once

#include "engine/scene/SceneObject.h"

class AdvanceAbility;
class Label;
class Sprite;
struct AbilityView;

class PanelPopupAbilityObject : public Component
{
public:
    Ref<SceneObject> objSecond; // a second icon, for two abilities that are described together
    Ref<Sprite> spriteSecondIcon, spriteSecondFill;
    Ref<Sprite> spriteIcon;
    Ref<Sprite> spriteFill;
    Ref<Sprite> spriteFrame; // a ring that is as complete as the ability is likely
    Ref<Label> labelTitle;
    Ref<Label> labelTrigger;
    Ref<Label> labelDescription;

    void Describe(Fields& f) override;
    void EnableAbility(const AbilityView& view);
    /// Shows that the wrestler doesn't have the ability yet, or can't use it now.
    void Lock();

private:
    void EnablePowerAbility(const AbilityView& view);
    void ShowSecond(const AdvanceAbility& second);
    void EnableOrdinaryAbility(const AbilityView& view);
    void EnableSignatureMoveAbility(const AbilityView& view);
    void EnableAdvanceAbility(const AbilityView& view, const AdvanceAbility& ability);
    void ShowTexts(const std::string& title, const std::string& trigger, const std::string& description);
};
