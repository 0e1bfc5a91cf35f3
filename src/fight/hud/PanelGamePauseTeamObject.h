// One of those who fight, or the manager beside them, in the menu of a paused fight. A tap tells more about him.
#pragma once

#include "engine/base/Event.h"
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

    /// Somebody of the player's side, or of the other one, was tapped: whoever knows more about wrestlers tells it.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&, bool> OnTeamInfoEvent;
    [[clang::no_destroy]] static inline constinit Event<const TeamManager&> OnManagerInfoEvent;

    // Hidden without anybody.
    void EnableTeam(const CharacterDetails* details, bool isPlayers);
    void EnableManager(const TeamManager* manager);
    void Describe(Fields& f) override;

private:
    void ShowAsHeFights(const CharacterDetails& details, bool isPlayers);
};
