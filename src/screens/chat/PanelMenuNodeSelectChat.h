// What the members of an alliance say to each other on the map that they cross together.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <memory>

class ChatInput;
class QV_ChatChannel;
class ScrollView;
class Table;

class PanelMenuNodeSelectChat : public PopUpBase
{
public:
    Ref<ScrollView> scrollChat;
    Ref<Table> tableChat;
    Ref<ChatInput> chatInput;
    Ref<SceneObject> objNoChats;
    Ref<SceneObject> buttonMembers;

    /// Null where the player can't talk there.
    static std::shared_ptr<QV_ChatChannel> Channel();

    void Describe(Fields& f) override;
    void ShowPopup();
    /// Who crosses it, and how far they have come.
    void OnButton_Members();

private:
    void RefreshChat();
};
