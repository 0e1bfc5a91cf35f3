// The input field of a chat. Without a connection, a notice takes its place.
//
//     chatInput->Begin([](const std::string& line) { PanelMenuAllianceBase::MyClan()->SendChatMessage(line); });
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <string>

class Button;
class TextInput;

class ChatInput : public Component
{
public:
    Ref<TextInput> inputChat;
    // the input field and the notice about a missing connection; only one of them is shown
    Ref<SceneObject> objChatInput, objConnecting;
    Ref<Button> buttonChat;

    void Describe(Fields& f) override;
    void Begin(std::function<void(const std::string& line)> send);
    void OnFrame() override;

    void OnChatInputChange(const std::string& text);
    void OnChatInputCancel();
    void OnButton_Chat();

private:
    std::function<void(const std::string&)> m_send;
    bool m_wasTyping = false; // whether the player was typing when the connection was lost
};
