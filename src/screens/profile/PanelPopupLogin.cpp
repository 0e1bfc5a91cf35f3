/*
 * Lets the player choose a name for an account or sign in to an existing one. Both buttons hand
 * the work to AsyncGameManager, and the answers come back through the events that ShowPopup
 * subscribes to. m_isWaiting is true between a request and the next message, so that failures at
 * other times don't disturb the player. AskWhichAccount handles an account that has been found,
 * and restarts the game with it if the player agrees.
 */
#include "screens/profile/PanelPopupLogin.h"

#include "backend/QV_Login.h"
#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "online/AsyncGameManager.h"
#include "player/save/PlayersHere.h"
#include "screens/home/SocialBanner.h"
#include "screens/profile/PanelPopupProfileSelect.h"
#include "services/analytics/Reports.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupLogin);

void PanelPopupLogin::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, labelLimit, inputName, buttonCreate, buttonSignIn, labelSignIn, objReward,
            labelRewardAmount);
    MEMBERS(f, &PanelPopupLogin::OnNameChanged, &PanelPopupLogin::OnButton_Create, &PanelPopupLogin::OnButton_SignIn);
    SKIPPED(f, m_isWaiting);
}

// A guest doesn't count as having an account, and neither does anybody before the multiplayer
// service is initialized.
std::string PanelPopupLogin::SignInText()
{
    const bool hasAccount = QV_AsyncMultiplayer::IsInitialized() && !AsyncGameManager::IsGuest();
    return Texts::Get(hasAccount ? "k_BUTTON_OTHER_DEVICES" : "k_BUTTON_SIGN_IN");
}

// Uses the same popup for signing in alone: everything about the name is hidden, and the attempt
// starts at once. The button then serves to try again.
void PanelPopupLogin::OpenToSignIn()
{
    Ref<PanelPopupLogin> login = Popups::Open<PanelPopupLogin>();
    // There may be no popup to work with, and the lines below would need one.
    if (!login) return;
    login->labelTitle->SetText(SignInText());
    login->labelSignIn->SetText(Texts::Get("k_BUTTON_RETRY"));
    for (SceneObject* ofName : {&login->inputName->Object(), &login->labelLimit->Object(), login->buttonCreate.Get()})
        ofName->SetActive(false);
    login->OnButton_SignIn();
}

void PanelPopupLogin::ShowPopup()
{
    inputName->characterLimit = UserNames::longest;
    // the field begins with the player's name, unless it comes from the social network and breaks this game's rules
    const std::string& name = AsyncGameManager::localUserName;
    inputName->SetValue(UserNames::IsValid(name) ? name : "", false);
    labelLimit->SetText(Texts::Format("k_CHARACTER_LIMIT", UserNames::longest));
    // Judges the text in the field, not the player's name, because the name may have been left out
    // above.
    ShowLoginMessage(Texts::Get("k_POP_USERNAME_UPDATE_INFO"), UserNames::IsValid(inputName->Value()));
    buttonSignIn->SetActive(AsyncGameManager::CanSignIn());
    labelSignIn->SetText(SignInText());
    objReward->SetActive(SocialBanner::LoginReward() > 0);
    labelRewardAmount->SetText(Texts::Fill("+{0:n0}", SocialBanner::LoginReward()));
    // on a device with a keyboard, the player can type at once
    if (DeviceInUse::HasLetters()) UiPointer::Select(&inputName->Object());
    // The callbacks use this popup, so their subscriptions are held by untilDestroyed. A message
    // from the manager also disables the create button.
    untilDestroyed.Add(AsyncGameManager::OnLoginMessage, this,
                       [this](const std::string& message) { ShowLoginMessage(message, false); });
    // A user name arriving here means that the request has succeeded, so nothing is left to do.
    untilDestroyed.Add(AsyncGameManager::OnAsyncUserName, this, [this](const std::string&) { ClosePopup(true); });
    // Both events have the same parameters, and the player gets the same message for either, so
    // their details are ignored.
    for (auto* failure : {&QV_AsyncMultiplayer::OnServerErrorEvent, &QV_AsyncMultiplayer::OnNetworkFailureEvent})
        untilDestroyed.Add(*failure, this, [this](int, const std::string&, const std::string&) { OnNoAnswer(); });
}

/// Checks the name while the player is typing.
void PanelPopupLogin::OnNameChanged(const std::string& name)
{
    const std::string allowed = UserNames::Filter(name);
    if (allowed != name) {
        // The message comes after the new value, so it has the last word even if the field reports
        // the change again.
        inputName->SetValue(allowed);
        return ShowLoginMessage(Texts::Get("k_USER_CHAR_KINDS"), UserNames::IsValid(allowed));
    }
    // The first rule that is broken decides the message, so each check returns.
    if (UserNames::IsBotUserName(allowed)) return ShowLoginMessage(Texts::Get("k_POP_LOGIN_FAIL_BOT"), false);
    if (UserNames::IsRude(allowed)) return ShowLoginMessage(Texts::Get("k_POP_ERROR_NAME_IN"), false);
    if (UserNames::MixesAlphabets(allowed)) return ShowLoginMessage(Texts::Get("k_USER_CHAR_ALPHABETS"), false);
    // Length comes last, so the hint about it appears only if nothing else is wrong. A name one
    // character below UserNames::shortest keeps the button disabled; one of exactly that length
    // enables it.
    const bool isLong = Text::Length(allowed) >= UserNames::shortest;
    ShowLoginMessage(isLong ? Texts::Get("k_POP_USERNAME_UPDATE_INFO")
                            : Texts::Format("k_USER_CHAR_LEAST_LIMIT", UserNames::shortest),
                     isLong);
}

// Each message also ends the waiting. Whoever starts a request must therefore set m_isWaiting
// after calling this.
void PanelPopupLogin::ShowLoginMessage(const std::string& message, bool isGood)
{
    m_isWaiting = false;
    labelInfo->SetText(message);
    buttonCreate->Get<Button>()->SetEnabled(isGood);
}

/// Creates the account. A server may take its time to answer, so the popup waits.
void PanelPopupLogin::OnButton_Create()
{
    // Prevents a second request while the first is open. OnNoAnswer enables the button again if
    // the name is valid.
    buttonCreate->Get<Button>()->SetEnabled(false);
    // Set before the request, so that a failure reported during the call is noticed, too.
    m_isWaiting = true;
    AsyncGameManager::UpdateUserName(inputName->Value());
}

void PanelPopupLogin::OnButton_SignIn()
{
    // Has to stay before the next line, since it resets m_isWaiting.
    ShowLoginMessage(Texts::Get("k_POP_LOGIN_BROWSER"), false);
    m_isWaiting = true;
    AsyncGameManager::GetInstance()->SignIn();
}

/// Tells the player that the servers don't answer. The player may try again.
void PanelPopupLogin::OnNoAnswer()
{
    if (m_isWaiting) ShowLoginMessage(Texts::Get("k_POP_NETWORK_NULL"), UserNames::IsValid(inputName->Value()));
}

// Asks the player only if the account's id differs from the one whose progress is on this device.
// With the same id, there is nothing to choose, and the game restarts at once.
void PanelPopupLogin::AskWhichAccount(const QV_Login& account)
{
    // The progress here is that account's already: only a new password had closed the account to this device.
    if (account.vx_id == PlayersHere::Current().id) return void(AsyncGameManager::GetInstance()->RestartGame(account));
    // closes all open popups, since this one would have to wait for them
    for (Ref<PopupManager> popups = PopupManager::GetInstance(); popups->GetPopupActive();) popups->DeactivatePopup();
    // The answer comes after this function has returned, so the callback holds its own copy of the
    // account.
    Popups::Ask<PanelPopupProfileSelect>(
        "YESNO_SyncFacebook",
        [account](const std::string&, PopupButtonClick click, PopUpBase* dialog) {
            // Any answer closes the dialog, but only the left button goes on to the restart.
            dialog->ClosePopup(true);
            if (click != PopupButtonClick::LeftButtonClick) return;
            Reports::Record("OnProfileSelect", {{"choice", "Continue"}});
            AsyncGameManager::GetInstance()->RestartGame(account);
        },
        account);
}
