// Something that a fight may raise or lower, in PanelPopUpEnhancementChoices.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Label;
struct EnhancementData;

class PanelPopUpEnhancementChoicesObject : public Component
{
public:
    Ref<Label> labelTitle, labelName;
    Ref<SceneObject> buttonUse;

    void Describe(Fields& f) override;
    void EnableEnhancementChoiceObject(const EnhancementData& enhancement, std::function<void()> choose);
    // Needs a function in m_choose. EnableEnhancementChoiceObject hides buttonUse when there is
    // none, so the button can't be tapped then.
    void OnButton_Select() { m_choose(); }

private:
    // Empty if the enhancements are only looked at.
    std::function<void()> m_choose;
};
