// A wrestler who may become the rival of a season.
#pragma once

#include "engine/scene/SceneObject.h"

#include "items/kinds/eCharacterNames.h"

#include <functional>

class PanelMenuSquadObject;
struct SquadInfo;

class PanelPopupRivalChoiceObject : public Component
{
public:
    Ref<PanelMenuSquadObject> buttonRival;
    Ref<SceneObject> labelOr; // the word "or" before the next rival

    void Describe(Fields& f) override;
    void Init(const SquadInfo& rival, bool isLast, std::function<void()> select);
    void OnButton_Select() { m_select(); }
    /// Shows the rewards for beating this rival.
    void OnButton_Rewards();

private:
    eCharacterNames m_rival{};
    std::function<void()> m_select;
};
