// What members say and do, and who would like to join them. A second tab has the player's private talks.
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
    Ref<Label> labelChatOnline;                      // how many are there
    Ref<PanelMenuSettingsToggleObject> toggleNotify; // whether he hears of new lines while he is elsewhere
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
    void LetSee(const std::vector<QV_ClanJoinRequest>& requests);
    void RefreshChatMembers();

    std::vector<std::string> m_asking; // who wants to join, by the ids of their requests
};
