// A member of the alliance in PanelPopupNodePlayers.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

class Label;
class Picture;
struct CoopPlayerStats;

class PanelPopupNodePlayerObject : public Component
{
public:
    Ref<SceneObject> objOnline, objName; // the mark of a player who is online, and the name, which moves aside for it
    Ref<Label> labelName, labelDamage, labelDefeats;
    Ref<Picture> textureCountry;

    void Describe(Fields& f) override;
    void EnablePlayer(const std::string& name, const CoopPlayerStats& player, bool online, bool countsDefeats);
};
