// How far somebody has come, in PanelPopupProfileSelect.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

class Label;
struct ProfileSelectData;

class PanelPopupProfileSelectObject : public Component
{
public:
    Ref<Label> labelTitle, labelName, labelLevel, labelXP, labelGold, labelSocial;
    Ref<SceneObject> objCharacter; // his best one stands here

    void Describe(Fields& f) override;
    void Show(const std::string& title, const std::string& name, const ProfileSelectData& data, bool isLinked);
};
