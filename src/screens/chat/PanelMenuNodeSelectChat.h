// The chat of an alliance's members on a map that they play together.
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

    /// Returns the map's chat; null if the player can't use it.
    static std::shared_ptr<QV_ChatChannel> Channel();

    void Describe(Fields& f) override;
    void ShowPopup();
    /// Shows who plays on the map, and how far each has come.
    void OnButton_Members();

private:
    void RefreshChat();
};
