// Who the player is: his name, picture and title, which he changes here, with his best wrestlers. Opened with the
// template "PanelPopupPlayerProfile".
#pragma once

#include "engine/base/Connections.h"
#include "ui/framework/PopUpBase.h"

class Grid;
class Label;
class Picture;
class Sprite;

// At rest: other players, alliances, and what is counted in the other modes.
class PanelPopupPlayerProfile : public PopUpBase
{
public:
    Ref<Picture> texturePicture;
    Ref<Label> labelPlayerNameAndAllianceTag, labelPlayerLevel;
    Ref<Sprite> spriteTitle;
    Ref<Label> labelCurrTitle;
    Ref<Grid> gridTopCharacters;
    Ref<Label> labelTotalZaruveroze, labelTotalSuperstarBaseRating;

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnButton_Name();
    void OnButton_Picture();
    void OnButton_Titles();

private:
    void ShowPlayer();
    void ShowTopCharacters();

    Connections m_listening;
};
