// A player's profile: name, picture, title, best wrestlers and results. The local player can change here what others
// see.
//
//     Popups::Open<PanelPopupPlayerProfile>();              // the local player's
//     Popups::Open<PanelPopupPlayerProfile>(user.userName); // another one's, as the server keeps it
#pragma once

#include "backend/async/QV_AsyncMultiplayer.h"
#include "ui/framework/popups/PopUpBase.h"

class Button;
class Grid;
class Label;
class PanelMenuSquadObject;
class Picture;
class PlayerProfileData;
class Sprite;

class PanelPopupPlayerProfile : public PopUpBase
{
public:
    Ref<Picture> texturePicture;
    Ref<Label> labelPlayerNameAndAllianceTag, labelPlayerLevel;
    Ref<SceneObject> objSeasonPass; // shown if the player has a season pass
    Ref<Sprite> objVipPassType;
    Ref<Sprite> spriteTitle;
    Ref<Label> labelCurrTitle;
    Ref<SceneObject> objContent, objWho;
    Ref<SceneObject> objOwn; // contains what the local player can change in their own profile
    Ref<SceneObject> buttonPicture;
    Ref<Button> buttonSignIn;
    Ref<PanelMenuSquadObject> objFavourite; // the best wrestler; hidden if the player has none, or none are known
    Ref<Grid> gridTopCharacters, gridStats;
    Ref<SceneObject> objBest; // the player's other good wrestlers; hidden if there are none
    Ref<SceneObject> objAllianceStats;
    Ref<Picture> textureAllianceIcon;
    Ref<Label> labelAllianceName, labelPlayerAllianceRole;
    Ref<Grid> gridButtons; // buttons with which leaders manage a member of their alliance
    Ref<SceneObject> buttonPromote, buttonDemote, buttonTransfer, buttonKick;

    void Describe(Fields& f) override;
    void ShowPopup();
    /// Shows another player's profile when the server has answered. If the profile isn't valid, the popup says so and
    /// closes.
    void ShowPopup(const std::string& userName);
    void ShowOther(const std::string& name, const std::string& extras);
    /// Lets the local player choose a picture for the profile.
    static void ChoosePicture();

    void OnButton_Name();
    void OnButton_Picture();
    void OnButton_Titles();
    void OnButton_SignIn();
    void OnButton_Promote();
    void OnButton_Demote();
    void OnButton_Transfer();
    void OnButton_Kick();
    void OnButton_Alliance();

private:
    using User = QV_AsyncMultiplayer::User;
    void ShowUser(const User& user);
    void ShowAlliance(const PlayerProfileData& profile, const std::string& name, ClanRole role);
    void LoadButtons();
    void ShowOwn();
    void ShowNoData();
    void Show(const std::string& name, const PlayerProfileData& profile);
    void ShowTopCharacters(const PlayerProfileData& profile);

    User m_user; // the other player, once the server has answered; empty for the local player
    std::shared_ptr<PlayerProfileData> m_other; // the other player's profile
};
