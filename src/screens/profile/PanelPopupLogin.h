// The player says what he wants to be called; where the game has a server, that makes his account. He may sign in by a
// social network instead, and goes on with what he has there.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class TextInput;
struct QV_Login;

// At rest: the choice between his user name and that of the social network.
class PanelPopupLogin : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Label> labelInfo;  // what he is asked, or what is wrong with the name
    Ref<Label> labelLimit; // how long it may be
    Ref<TextInput> inputName;
    Ref<SceneObject> buttonCreate, buttonSignIn;
    Ref<Label> labelSignIn;
    Ref<SceneObject> objReward; // what signing in brings, once
    Ref<Label> labelRewardAmount;

    /// What a social network does for him: it finds his account, or takes the one that he has to his other devices.
    static std::string SignInText();
    /// For whoever wants that and no other name. He reads here how it goes on, also where no browser opens.
    static void OpenToSignIn();
    /// With which he goes on: that of the social network, or this device's.
    static void AskWhichAccount(const QV_Login& account);

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnNameChanged(const std::string& name);
    void OnButton_Create();
    void OnButton_SignIn();

private:
    void ShowLoginMessage(const std::string& message, bool isGood);
    void OnNoAnswer();

    bool m_isWaiting = false; // for a server
};
