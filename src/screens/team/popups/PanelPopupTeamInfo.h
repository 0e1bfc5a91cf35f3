// A member of a team: the card and the wrestler's condition. Buttons heal the wrestler, show more about them, or remove
// them while the team is being built. The popup's tag, which is passed back with the answer, is the number of the
// wrestler's place in the team.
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
    Ref<Label> labelTeam; // how much the other members raise the wrestler's rating
    Ref<PanelMenuSquadObject> objCard;
    Ref<SelectVersusInfo> info;
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonHeal, buttonSwap; // the left button; only one of the two is shown

    void Describe(Fields& f) override;
    /// Shows a member of the team. `isBuilt`: the team is still being built, so the wrestler can be removed; otherwise
    /// he can be healed, if the mode allows it.
    void ShowPopup(const CharacterDetails& details, eGameMode mode, bool isBuilt, bool canHeal = true);

    static bool IsHurt(const CharacterDetails* member);
    /// Makes a heal button green if healing is needed, otherwise grey. The button opens the list of healing kits in
    /// either case.
    static void ShowNeed(const SceneObject& heal, bool isNeeded);

protected:
    void LoadCharacter(const CharacterDetails& details);
};

/// The popup for a fighter in a paused fight. It can't heal the wrestler, but has more buttons that show information.
class PanelPopupTeamInfoGame : public PanelPopupTeamInfo
{
public:
    void ShowPopup(const CharacterDetails& details);
    /// Opens the popup for a fighter, and the further popups to which its buttons lead.
    static void OpenForFighter(const CharacterDetails& fighter, bool isPlayer);
};
