// Shows which of the fighter's specials has to end the fight. From here, the player can begin the fight, or repeat it
// after winning in another way.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CharacterDetails;
class Label;
class Sprite;
class Widget;
enum class eMoveType : int;
enum class eMyButton : int;

class PanelPopupWinCondition : public PopUpBase
{
public:
    struct Opening
    {
        const CharacterDetails& fighter;
        eMyButton move;
        bool hasFailed = false;
        bool canBegin = false; // whether the centre button begins the fight
    };

    Ref<Label> labelTitle, labelAttackType, labelButton;
    Ref<SceneObject> BeginButton;
    // the fighter's specials, the strongest first
    Ref<Widget> Special1, Special2, Special3;
    Ref<Sprite> spriteMove1, spriteMove2, spriteMove3;
    Ref<Label> labelMoveType1, labelMoveType2, labelMoveType3;

    /// Explains a fight that has to be won by any move of this kind, so that there is no certain special to show.
    /// `hasFailed`: the player has just won it without such a move.
    static void ExplainMove(eMoveType move, bool hasFailed);

    void Describe(Fields& f) override;
    void ShowPopup(const Opening& opening);
};
