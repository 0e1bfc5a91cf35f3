// The progress of the account or of the device, in PanelPopupProfileSelect.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

class Label;
struct ProfileSelectData;

class PanelPopupProfileSelectObject : public Component
{
public:
    Ref<Label> labelTitle, labelName, labelLevel, labelXP, labelGold, labelSocial;
    Ref<SceneObject> objCharacter; // holds the card of the best wrestler

    void Describe(Fields& f) override;
    void Show(const std::string& title, const std::string& name, const ProfileSelectData& data, bool isLinked);
};
