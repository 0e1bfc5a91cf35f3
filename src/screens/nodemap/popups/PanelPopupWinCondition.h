// A fight that must end with a certain special: which one of the fighter's that is. From here the player goes there; or
// again, once he has won it in another way.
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
        bool canBegin = false; // the center button says so
    };

    Ref<Label> labelTitle, labelAttackType, labelButton;
    Ref<SceneObject> BeginButton;
    // The greatest one first
    Ref<Widget> Special1, Special2, Special3;
    Ref<Sprite> spriteMove1, spriteMove2, spriteMove3;
    Ref<Label> labelMoveType1, labelMoveType2, labelMoveType3;

    /// Where any move of a kind does, there are no specials to choose from.
    static void TellOfMove(eMoveType move, bool hasFailed);

    void Describe(Fields& f) override;
    void ShowPopup(const Opening& opening);
};
