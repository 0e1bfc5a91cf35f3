// A member of a team: the card and the wrestler's condition. Buttons heal him, show his details, or remove him while
// the team is being built. The popup's tag is his slot.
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
    Ref<Label> labelTeam; // what the other members add to his numbers
    Ref<PanelMenuSquadObject> objCard;
    Ref<SelectVersusInfo> info;
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonHeal, buttonSwap; // only one of them is shown, as the left button

    void Describe(Fields& f) override;
    /// `isBuilt`: the wrestler can be removed from the team; otherwise he can be healed, if the mode allows it.
    void ShowPopup(const CharacterDetails& details, eGameMode mode, bool isBuilt, bool canHeal = true);

    static bool IsHurt(const CharacterDetails* member);
    /// Makes a heal button green if healing is needed, otherwise grey. It opens the kits in either case.
    static void ShowNeed(const SceneObject& heal, bool isNeeded);

protected:
    void LoadCharacter(const CharacterDetails& details);
};

/// The popup in a paused fight, where the wrestler can't be healed, but there is more to read.
class PanelPopupTeamInfoGame : public PanelPopupTeamInfo
{
public:
    void ShowPopup(const CharacterDetails& details);
    /// Opens the popup, and shows what its buttons lead to.
    static void Tell(const CharacterDetails& fighter, bool isPlayer);
};
