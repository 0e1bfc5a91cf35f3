/*
 * Swaps the input field and the connection notice each frame, and hands finished lines to the
 * function given to Begin, which decides where they go. Begin has to run before a line is sent,
 * since m_send is empty until then and calling an empty std::function throws.
 */
#include "screens/chat/ChatInput.h"

#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "game/GameManager.h"
#include "ui/framework/PanelNotificationText.h"

#include <utility>

LISTED_COMPONENT(ChatInput);

void ChatInput::Describe(Fields& f)
{
    MEMBERS(f, inputChat, objChatInput, objConnecting, buttonChat, &ChatInput::OnChatInputChange,
            &ChatInput::OnChatInputCancel, &ChatInput::OnButton_Chat);
    SKIPPED(f, m_send, m_wasTyping);
}

void ChatInput::Begin(std::function<void(const std::string&)> send)
{
    constexpr int longest = 300;
    m_send = std::move(send);
    inputChat->characterLimit = longest;
    m_wasTyping = false;
    inputChat->SetValue("", false);
    // Picks the field or the notice at once, rather than leaving both as they were until the next
    // frame.
    OnFrame();
}

/// Returns the chat; null if there is no connection to it.
static QV_ChatHandler* ConnectedChat()
{
    QV_ChatHandler* chat =
        QV_AsyncMultiplayer::IsInitialized() ? QV_AsyncMultiplayer::Instance()->chatHandler.get() : nullptr;
    return chat && chat->IsConnected() ? chat : nullptr;
}

void ChatInput::OnFrame()
{
    QV_ChatHandler* chat = ConnectedChat();
    // The selection is read before the field is hidden below. The |= keeps the flag set through
    // later frames without a connection, when the field may no longer be selected.
    m_wasTyping |= !chat && inputChat->IsSelected();
    objChatInput->SetActive(chat != nullptr);
    objConnecting->SetActive(chat == nullptr);
    if (!chat) return;
    buttonChat->SetEnabled(chat->IsAvailable(GameManager::TimeInSeconds()));
    // The exchange clears the flag in the first connected frame, even if something else is
    // selected by then. So the field takes the focus back at most once, and not from another
    // widget.
    if (std::exchange(m_wasTyping, false) && !UiPointer::Selected()) UiPointer::Select(&inputChat->Object());
}

void ChatInput::OnChatInputChange(const std::string& text) { inputChat->SetValue(UserNames::FilterLine(text)); }

void ChatInput::OnChatInputCancel() { inputChat->SetValue("", false); }

void ChatInput::OnButton_Chat()
{
    constexpr float seconds = 3.0f;
    QV_ChatHandler* chat = ConnectedChat();
    // Returns before the field is emptied, so the player keeps the text and can send it later.
    if (!chat || !chat->IsAvailable(GameManager::TimeInSeconds()))
        return PanelNotificationText::AttemptShowText(Texts::Get("k_ALLIANCE_AL_CHAT_WAIT"), seconds);
    const std::string line = Text::Trim(inputChat->Value());
    inputChat->SetValue("", false);
    if (!line.empty()) m_send(line);
}
