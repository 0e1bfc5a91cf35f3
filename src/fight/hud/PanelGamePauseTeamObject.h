// A fighter, or the manager beside the team, in the menu of a paused fight. A tap shows more about them.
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

    /// Raised when a character is tapped; true for the player's side. A screen with more information opens then.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&, bool> OnTeamInfoEvent;
    [[clang::no_destroy]] static inline constinit Event<const TeamManager&> OnManagerInfoEvent;

    // Shows a character of the team; hidden if `details` is null.
    void EnableTeam(const CharacterDetails* details, bool isPlayers);
    void EnableManager(const TeamManager* manager);
    void Describe(Fields& f) override;

private:
    void ShowFighter(const CharacterDetails& details, bool isPlayers);
};
