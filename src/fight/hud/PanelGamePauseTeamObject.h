// One of those who fight, in the menu of a paused fight: his portrait and his name.
#pragma once

#include "engine/scene/Component.h"

class CharacterDetails;
class Label;
class Picture;

// At rest: the popup about him that a tap opens; team managers.
class PanelGamePauseTeamObject : public Component
{
public:
    Ref<Picture> textureCharacter;
    Ref<Label> labelName;

    /// Hidden without anybody.
    void EnableTeam(const CharacterDetails* details);
    void Describe(Fields& f) override;
};
