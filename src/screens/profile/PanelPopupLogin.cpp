#include "screens/profile/PanelPopupLogin.h"

#include "backend/UserNames.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "online/AsyncGameManager.h"
#include "player/save/PlayerSaveData.h"

LISTED_COMPONENT(PanelPopupLogin);

void PanelPopupLogin::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelInfo, labelLimit, inputName, buttonCreate);
    MEMBERS(f, &PanelPopupLogin::OnNameChanged, &PanelPopupLogin::OnButton_Create);
}

void PanelPopupLogin::ShowPopup()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    inputName->characterLimit = UserNames::longest;
    inputName->SetValue(AsyncGameManager::localUserName, false);
    labelLimit->SetText(Texts::Format("k_CHARACTER_LIMIT", UserNames::longest));
    ShowLoginMessage(Texts::Get("k_POP_USERNAME_UPDATE_INFO"), !AsyncGameManager::IsGuest());
}

/// While he types.
void PanelPopupLogin::OnNameChanged(const std::string& name)
{
    std::string allowed = UserNames::Filter(name);
    if (allowed != name) inputName->SetValue(allowed);
    if (UserNames::IsBotUserName(allowed)) return ShowLoginMessage(Texts::Get("k_POP_LOGIN_FAIL_BOT"), false);
    bool isLong = Text::Length(allowed) >= UserNames::shortest;
    ShowLoginMessage(isLong ? "" : Texts::Format("k_USER_CHAR_LEAST_LIMIT", UserNames::shortest), isLong);
}

void PanelPopupLogin::ShowLoginMessage(const std::string& message, bool isGood)
{
    labelInfo->SetText(message);
    buttonCreate->Get<Button>()->SetEnabled(isGood);
}

void PanelPopupLogin::OnButton_Create()
{
    if (!AsyncGameManager::UpdateUserName(inputName->Value())) return;
    PlayerSaveData::RefreshProfile();
    ClosePopup(true);
}
