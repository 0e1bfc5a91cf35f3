// A player who has beaten this player's defenders. The button begins the revenge.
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
    Ref<PanelMenuSquadObject> objSquad; // the other player's best wrestler
    Ref<Picture> textureUser;           // a general picture, shown if the other player's best wrestler isn't known
    Ref<Label> labelName, labelLevel, labelRating;

    void Describe(Fields& f) override;
    void EnableRevengeObj(const QV_Session& session);
    std::function<void()> OnSelect;
    void OnButton_Select() { OnSelect(); }
};
