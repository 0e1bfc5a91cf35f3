// Somebody who has beaten the player's defenders, and may be paid back.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Label;
class PanelMenuSquadObject;
class Picture;
struct QV_Session;

class PanelMenuVersusRevengeObject : public Component
{
public:
    Ref<PanelMenuSquadObject> objSquad; // his best wrestler
    Ref<Picture> textureUser;           // himself, where nobody knows that one
    Ref<Label> labelName, labelLevel, labelRating;

    void Describe(Fields& f) override;
    void EnableRevengeObj(const QV_Session& session);
    std::function<void()> OnSelect;
    void OnButton_Select() { OnSelect(); }
};
