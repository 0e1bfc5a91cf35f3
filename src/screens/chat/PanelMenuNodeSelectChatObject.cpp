#include "screens/chat/PanelMenuNodeSelectChatObject.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatChannel.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/text/Markup.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/chat/PanelMenuNodeSelectChat.h"
#include "screens/chat/TalkLine.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuNodeSelectChatObject);

void PanelMenuNodeSelectChatObject::Describe(Fields& f)
{
    MEMBERS(f, objBadge, &PanelMenuNodeSelectChatObject::OnButton_Chat);
    SKIPPED(f, m_listening);
}

/// Shows the button if the player can chat with the others on the map. That is possible once the player's own team is
/// on its way and can't be changed any more.
void PanelMenuNodeSelectChatObject::EnableChat()
{
    constexpr eGameMode mode = eGameMode::ALLIANCE_EVENT;
    const bool canTalk = GameManager::Mode() == mode && RemoteSwitches::Get().IsCoopEventChatEnabled &&
                         PanelMenuNodeSelectChat::Channel() &&
                         !PlayerData::Current().m_teamSystem->GetTeam(mode)->m_bTeamEditOptionEnabled;
    m_listening.Clear();
    Object().SetActive(canTalk);
    if (!canTalk) return;
    SetBadge();
    m_listening.Add(QV_AsyncMultiplayer::OnChatMessageReceivedEvent, this, [this](const auto& channel) {
        if (channel == PanelMenuNodeSelectChat::Channel()) ShowBanner(*channel);
    });
    m_listening.Add(PopupManager::OnPopupCloseEvent, this, [this](const auto&...) { SetBadge(); });
}

void PanelMenuNodeSelectChatObject::SetBadge()
{
    const auto channel = PanelMenuNodeSelectChat::Channel();
    objBadge->Show(Badge::Dot(channel ? channel->NewMessagesCount() : 0));
}

/// Shows a banner for a new message, so that the player sees it without opening the chat.
void PanelMenuNodeSelectChatObject::ShowBanner(const QV_ChatChannel& channel)
{
    SetBadge();
    if (channel.messages.empty() || !channel.messages.back()->bIsNew) return;
    const TalkLine line = TalkLine::Of(*channel.messages.back());
    PanelNotification::AddMessage("UnReadUserChatMsg", line.name, Markup::Escape(line.text), 2.75f);
}

void PanelMenuNodeSelectChatObject::OnButton_Chat() { Popups::Open<PanelMenuNodeSelectChat>(); }
