#include "screens/chat/PanelMenuAllianceUserChatObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AllianceFeed.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/chat/PanelPopupAlliancePrivateChat.h"
#include "ui/framework/Badge.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuAllianceUserChatObject);

void PanelMenuAllianceUserChatObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelLast, labelTimeAgo, badgeNew, &PanelMenuAllianceUserChatObject::OnButton_Select);
    SKIPPED(f, _user);
}

void PanelMenuAllianceUserChatObject::EnableTalk(const PrivateTalk& talk)
{
    _user = talk.partner;
    labelName->SetText(AllianceNames::Of(*_user));
    labelLast->SetText(talk.messages.back()->message);
    labelTimeAgo->SetText(AllianceFeed::TimeAgo(talk.messages.back()->timeStampSec));
    badgeNew->Show(talk.NewCount());
}

void PanelMenuAllianceUserChatObject::OnButton_Select() { Popups::Open<PanelPopupAlliancePrivateChat>(_user); }
