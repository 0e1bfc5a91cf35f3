// One of a team: his card, and how he is. He can be healed, looked at more closely, or sent away while the team is
// built. His slot is the tag.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CharacterDetails;
class Grid;
class Label;
class PanelMenuSquadObject;
class SelectVersusInfo;
enum class eGameMode : int;

class PanelPopupTeamInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Label> labelTeam; // what the others make of him
    Ref<PanelMenuSquadObject> objCard;
    Ref<SelectVersusInfo> info;
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonHeal, buttonSwap; // the left one, in its two looks

    void Describe(Fields& f) override;
    /// While the team is built he can leave it, else he can be healed where the mode allows it.
    void ShowPopup(const CharacterDetails& details, eGameMode mode, bool isBuilt, bool canHeal = true);

    static bool IsHurt(const CharacterDetails* member);
    /// A heal button is green where it would help, else grey; it leads to the kits either way.
    static void ShowNeed(const SceneObject& heal, bool isNeeded);

protected:
    void LoadCharacter(const CharacterDetails& details);
};

/// The same in a paused fight, where nothing can be done for him; but there is more to read.
class PanelPopupTeamInfoGame : public PanelPopupTeamInfo
{
public:
    void ShowPopup(const CharacterDetails& details);
    /// Also answers what the player wants to know next.
    static void Tell(const CharacterDetails& fighter, bool isPlayer);
};
