#include "screens/alliance/PanelMenuAllianceChatObject.h"

#include "backend/QV_User.h"
#include "backend/clans/QV_ClanActivity.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AllianceFeed.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuAllianceChatObject);

void PanelMenuAllianceChatObject::Describe(Fields& f)
{
    MEMBERS(f, spriteBkg, labelActivity, labelTimeAgo, objInvite, &PanelMenuAllianceChatObject::OnButton_Accept,
            &PanelMenuAllianceChatObject::OnButton_Reject, &PanelMenuAllianceChatObject::OnButton_Info);
    SKIPPED(f, m_request);
}

/// As high as its text.
void PanelMenuAllianceChatObject::Show(const std::string& text, bool isRequest)
{
    constexpr int padding = 32, least = 76, withButtons = 108;
    labelActivity->SetText(text);
    objInvite->SetActive(isRequest);
    const int height = static_cast<int>(labelActivity->PrintedSize().y) + padding;
    spriteBkg->SetSize(spriteBkg->Width(), std::max(height, isRequest ? withButtons : least));
}

void PanelMenuAllianceChatObject::EnableActivity(const QV_ClanActivity& activity, const std::string& text)
{
    m_request.reset();
    Show(text, false);
    labelActivity->SetColor(AllianceFeed::ColorOf(activity));
    labelTimeAgo->SetText(AllianceFeed::TimeAgo(activity.creationTimeStamp));
}

void PanelMenuAllianceChatObject::EnableRequest(const QV_ClanJoinRequest& request)
{
    m_request = request;
    Show(Texts::Format("k_ALLIANCE_AL_CHAT_JOIN", AllianceNames::Of(*request.user)), true);
    labelActivity->SetColor({1.0f, 0.9f, 0.5f});
    labelTimeAgo->SetText("");
}

void PanelMenuAllianceChatObject::OnButton_Accept()
{
    AllianceManager::Instance()->AnswerJoinRequest(*m_request, true);
}
void PanelMenuAllianceChatObject::OnButton_Reject()
{
    AllianceManager::Instance()->AnswerJoinRequest(*m_request, false);
}
void PanelMenuAllianceChatObject::OnButton_Info() { Popups::Open<PanelPopupPlayerProfile>(m_request->user->userName); }
