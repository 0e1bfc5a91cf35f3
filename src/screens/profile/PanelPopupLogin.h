// The player chooses a name. If the game has a server, this creates the account. Instead, the player can sign in
// through a social network, and continue with the account there.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class TextInput;
struct QV_Login;

// At rest: letting players choose whether others see their user name, or their name in the social network.
class PanelPopupLogin : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Label> labelInfo;  // the question, or what is wrong with the name
    Ref<Label> labelLimit; // how long the name may be
    Ref<TextInput> inputName;
    Ref<SceneObject> buttonCreate, buttonSignIn;
    Ref<Label> labelSignIn;
    Ref<SceneObject> objReward; // the reward for the player's first sign-in
    Ref<Label> labelRewardAmount;

    /// The text about signing in: the social network finds the player's account, or makes the present one available on
    /// other devices.
    static std::string SignInText();
    /// Opens the popup and begins to sign in, for players who don't want to change their name. The popup shows the
    /// progress, even if no browser opens.
    static void OpenToSignIn();
    /// Asks the player whether to continue with the social network's account or with this device's. Continues at once
    /// if the progress on this device belongs to that account.
    static void AskWhichAccount(const QV_Login& account);

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnNameChanged(const std::string& name);
    void OnButton_Create();
    void OnButton_SignIn();

private:
    void ShowLoginMessage(const std::string& message, bool isGood);
    void OnNoAnswer();

    bool m_isWaiting = false; // whether a server's answer is expected
};
