// The alliance's chat, its members' activities, and requests to join. A second tab contains the player's private chats.
#pragma once

#include "screens/alliance/PanelMenuAllianceBase.h"

struct QV_ClanJoinRequest;
class ChatInput;
class Label;
class PanelMenuSettingsToggleObject;
class ScrollView;
class TabStrip;
class Table;

class PanelMenuAllianceFeed : public PanelMenuAllianceBase
{
public:
    Ref<TabStrip> gridChatNav;
    Ref<SceneObject> objAllianceChat;
    Ref<ScrollView> scrollChat;
    Ref<Table> tableChat;
    Ref<Label> labelEmpty;
    Ref<ChatInput> chatInput;
    Ref<Label> labelChatOnline;                      // how many members are online
    Ref<PanelMenuSettingsToggleObject> toggleNotify; // switches whether other screens tell the player of new messages
    Ref<PanelBase> panelUserChat;

    void Describe(Fields& f) override;
    void OnButton_ChatNotify();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    void ChangeChatState(bool isPrivate, bool instant);
    void RefreshChat(bool goesToEnd);
    void DropTouchesIfChanged(const std::vector<QV_ClanJoinRequest>& requests);
    void RefreshChatMembers();

    std::vector<std::string> m_asking; // ids of the open requests to join
};
