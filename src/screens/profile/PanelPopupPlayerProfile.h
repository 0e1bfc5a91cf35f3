// Who a player is: his name, picture and title, his best wrestlers, and what he has won. The local player changes here
// how others see him. Opened with the template "PanelPopupPlayerProfile".
//
//     Popups::Open<PanelPopupPlayerProfile>();              // the local player's
//     Popups::Open<PanelPopupPlayerProfile>(user.userName); // another one's, as the server keeps it
#pragma once

#include "engine/base/Connections.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class Picture;
class PlayerProfileData;
class Sprite;

// At rest: alliances.
class PanelPopupPlayerProfile : public PopUpBase
{
public:
    Ref<Picture> texturePicture;
    Ref<Label> labelPlayerNameAndAllianceTag, labelPlayerLevel;
    Ref<SceneObject> objSeasonPass; // he has one
    Ref<Sprite> objVipPassType;
    Ref<Sprite> spriteTitle;
    Ref<Label> labelCurrTitle;
    Ref<SceneObject> objContent;
    Ref<SceneObject> objOwn; // what only its owner can change
    Ref<Grid> gridTopCharacters, gridStats;

    void Describe(Fields& f) override;
    void ShowPopup();
    /// He comes once the server has answered. Without a profile that makes sense the popup says so, and closes.
    void ShowPopup(const std::string& userName);
    void ShowOther(const std::string& name, const std::string& extras);
    void OnButton_Name();
    void OnButton_Picture();
    void OnButton_Titles();

private:
    void ShowOwn();
    void TellOfNoData();
    void Show(const std::string& name, const PlayerProfileData& profile);
    void ShowTitle(const PlayerProfileData& profile);
    void ShowTopCharacters(const PlayerProfileData& profile);

    Connections m_listening;
};
