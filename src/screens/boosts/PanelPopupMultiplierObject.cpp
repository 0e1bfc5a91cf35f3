#include "screens/boosts/PanelPopupMultiplierObject.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "social/season/AllianceBoostManager.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"

LISTED_COMPONENT(PanelPopupMultiplierObject);

void PanelPopupMultiplierObject::Describe(Fields& f)
{
    MEMBERS(f, spriteBkg, labelName, labelTimer, buttonUse, &PanelPopupMultiplierObject::OnButton_Select);
    SKIPPED(f, m_ID);
}

void PanelPopupMultiplierObject::EnableMultiplier(const AllianceBoostItem& boost, const std::function<void()>& whenOver)
{
    m_ID = boost.m_ID;
    spriteBkg->SetEnabled(QV_AsyncMultiplayer::IsMatched(boost.m_UserName));
    labelName->SetText(boost.m_DisplayName);
    labelTimer->Show(boost.m_EndTimeStamp, whenOver);
    buttonUse->SetActive(boost.m_eState != AllianceBoostItem::State::ACTIVE && AllianceBoostManager::MayUse(boost));
}

void PanelPopupMultiplierObject::OnButton_Select()
{
    AllianceBoostManager* boosts = AllianceBoostManager::Instance();
    if (!boosts || boosts->IsBusy()) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    if (!QV_AsyncMultiplayer::IsNetworkAvailable())
        return PanelNotificationText::AttemptShowText(Texts::Get("k_POP_NETWORK_NULL"));
    if (AllianceBoostManager::IsLimitReached())
        return void(Popups::Open<PanelPopupOk>(Texts::Get("k_ALLIANCE_MULTIPLIER_APPLY_LIMIT_TITLE"),
                                               Texts::Get("k_ALLIANCE_MULTIPLIER_APPLY_LIMIT"), false));
    // If another member is using a boost at the same moment, the request waits for its turn, so that the player needn't
    // press again.
    boosts->TryUseBoostItem(m_ID, PanelConnecting::WithOverlay([](bool isDone) {
                                if (!isDone)
                                    PanelNotificationText::AttemptShowText(Texts::Get("k_ALLIANCE_SERVER_ERROR"));
                            }));
}
