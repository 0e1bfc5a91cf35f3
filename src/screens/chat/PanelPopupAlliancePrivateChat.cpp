/*
 * Shows the talk with one partner, marks it as read and sends the player's lines. The parts share
 * _user: ShowPopup sets it before anything else, RefreshChat may replace it with a newer record,
 * and the input, the failure notice and the block button read it when they run. It must not be
 * null from then on.
 */
#include "screens/chat/PanelPopupAlliancePrivateChat.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/chat/ChatInput.h"
#include "screens/chat/ChatRows.h"
#include "ui/framework/PanelNotificationText.h"

LISTED_COMPONENT(PanelPopupAlliancePrivateChat);

using Backend = QV_AsyncMultiplayer;

void PanelPopupAlliancePrivateChat::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, scrollChat, tableChat, chatInput, labelTitle, labelEmpty, labelBlock,
            &PanelPopupAlliancePrivateChat::OnButton_Block);
    SKIPPED(f, _user, m_isBlocked);
}

void PanelPopupAlliancePrivateChat::ShowPopup(const std::shared_ptr<const QV_User>& user)
{
    _user = user;
    // Fits the initial m_isBlocked, which is false. If the partner is already blocked, OnFrame
    // sees the difference and corrects the text.
    labelBlock->SetText(Texts::Get("k_BLOCK_CHAT"));
    // Captures the popup rather than `user`, so that a line goes to the partner as the latest
    // refresh knows them.
    chatInput->Begin([this](const std::string& line) {
        ChatRows::Place(*tableChat, *scrollChat, true);
        if (Backend::IsInitialized()) Backend::Instance()->SendChatMessage(_user->userName, _user->name, line);
    });
    RefreshChat();
    const auto refresh = [this](const auto&...) { RefreshChat(); };
    untilDestroyed.Add(Backend::OnChatMessageReceivedEvent, this, refresh);
    untilDestroyed.Add(Backend::OnChatChannelsRefreshedEvent, this, refresh);
    untilDestroyed.Add(Backend::OnNetworkFailureEvent, this, [this](const auto&...) { ClosePopup(true); });
    untilDestroyed.Add(Backend::OnChatMessageSentFailureEvent, this,
                       [this](int code, const std::string& target, const std::string&) {
                           // The event reports failures for every target; only those for this
                           // partner belong here.
                           if (!_user->IsMatched(target)) return;
                           // Only LinesWait gets the text for an unsent line; every other code is
                           // shown as a refusal.
                           const char* why = code == QV_ChatHandler::LinesWait ? "k_CHAT_NOT_SENT" : "k_CHAT_REFUSED";
                           PanelNotificationText::AttemptShowText(Texts::Format(why, AllianceNames::NameOf(*_user)));
                       });
}

void PanelPopupAlliancePrivateChat::RefreshChat()
{
    const PrivateTalk talk = PrivateChats::ChatWith(_user);
    // Keeps the record that the lookup preferred. If the partner has changed their name, later
    // lines and checks use the new one.
    _user = talk.partner;
    labelTitle->SetText(AllianceNames::NameOf(*_user));
    std::vector<TalkLine> lines;
    for (const auto& message : talk.messages) lines.push_back(TalkLine::Of(*message));
    PrivateChats::MarkRead(talk);
    ChatRows::Show(*tableChat, *scrollChat, lines);
    labelEmpty->Object().SetActive(lines.empty());
}

void PanelPopupAlliancePrivateChat::OnFrame()
{
    // The state is checked each frame because OnButton_Block may only open a question, and the
    // block follows later if the player agrees. A change also alters which messages are listed,
    // hence the refresh.
    const bool isBlocked = PrivateChats::IsBlocked(*_user);
    if (m_isBlocked == isBlocked) return;
    m_isBlocked = isBlocked;
    labelBlock->SetText(Texts::Get(isBlocked ? "k_UNBLOCK_CHAT" : "k_BLOCK_CHAT"));
    RefreshChat();
}

void PanelPopupAlliancePrivateChat::OnButton_Block() { PrivateChats::ToggleBlocked(_user); }
