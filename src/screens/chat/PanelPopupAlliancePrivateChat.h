// A private chat between the player and one other.
#pragma once

#include "screens/chat/PrivateChats.h"
#include "ui/framework/popups/PopUpBase.h"

class ChatInput;
class Label;
class ScrollView;
class Table;

class PanelPopupAlliancePrivateChat : public PopUpBase
{
public:
    Ref<ScrollView> scrollChat;
    Ref<Table> tableChat;
    Ref<ChatInput> chatInput;
    Ref<Label> labelTitle, labelEmpty;
    Ref<Label> labelBlock; // the text of the button that blocks or unblocks the other player

    void Describe(Fields& f) override;
    void ShowPopup(const std::shared_ptr<const QV_User>& user);
    void OnButton_Block();
    void OnFrame() override;

private:
    void RefreshChat();

    std::shared_ptr<const QV_User> _user;
    bool m_isBlocked = false;
};
