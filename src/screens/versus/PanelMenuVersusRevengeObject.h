// Somebody who has beaten the player's defenders, and may be paid back.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Label;
class PanelMenuSquadObject;
struct QV_Session;

class PanelMenuVersusRevengeObject : public Component
{
public:
    Ref<PanelMenuSquadObject> objSquad; // his best wrestler
    Ref<Label> labelName, labelLevel;

    void Describe(Fields& f) override;
    void EnableRevengeObj(const QV_Session& session);
    std::function<void()> OnSelect;
    void OnButton_Select() { OnSelect(); }
};
