// One of those who fight, or the manager beside them, in the menu of a paused fight. A tap tells more about him.
#pragma once

#include "engine/scene/Component.h"

class CharacterDetails;
class Label;
class PanelMenuItemObject;
class TeamManager;

class PanelGamePauseTeamObject : public Component
{
public:
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelName;

    // Hidden without anybody.
    void EnableTeam(const CharacterDetails* details, bool isPlayers);
    void EnableManager(const TeamManager* manager);
    void Describe(Fields& f) override;
};
