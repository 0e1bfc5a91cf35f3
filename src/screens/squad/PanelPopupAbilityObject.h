// One ability in PanelPopUpAbility: its name, when it begins and what it does.
#pragma once

#include "engine/scene/SceneObject.h"

class AbilityBase;
class AdvanceAbility;
class CharacterDetails;
class Label;
class Sprite;

class PanelPopupAbilityObject : public Component
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Sprite> spriteFill;
    Ref<Sprite> spriteFrame;
    Ref<Label> labelTitle;
    Ref<Label> labelTrigger;
    Ref<Label> labelDescription;

    void Describe(Fields& f) override;
    void EnableAbility(const CharacterDetails& details, const AbilityBase& ability);

private:
    void EnableOrdinaryAbility(const CharacterDetails& details, const AbilityBase& ability);
    void EnableSignatureMoveAbility(const CharacterDetails& details, const AbilityBase& ability);
    void EnableAdvanceAbility(const CharacterDetails& details, const AdvanceAbility& ability);
    void ShowTexts(const std::string& title, const std::string& trigger, const std::string& description);
};
