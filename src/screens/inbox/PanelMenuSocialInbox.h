// The inbox: the list of messages on the left, the open one on the right. The player can claim the rewards of a
// message, or of all at once. Invitations to alliances have a tab of their own.
#pragma once

#include "player/inbox/PlayerInbox.h"
#include "ui/framework/PanelBase.h"

class Grid;
class Label;
class PanelMenuSettingsToggleObject;
class PanelMenuSocialInboxMessage;
class PanelMenuSocialInboxObject;
class ScrollView;
class UIListWrap;

class PanelMenuSocialInbox : public PanelBase
{
public:
    Ref<ScrollView> scrollInbox;
    Ref<UIListWrap> gridList;
    Ref<SceneObject> objEmpty;
    Ref<Label> labelEmpty;
    Ref<SceneObject> buttonClaimAll;
    Ref<PanelMenuSocialInboxMessage> inboxMessage;
    Ref<Grid> gridLinks;         // lead to the game's web pages
    Ref<SceneObject> objInvites; // the switch for receiving invitations
    Ref<PanelMenuSettingsToggleObject> toggleInvites;

    static void ShowInvites();
    /// Pays the rewards of these messages. Returns what was paid now.
    static std::vector<RewardItem> Pay(const PlayerInbox::Messages& messages);

    void Describe(Fields& f) override;
    void Read(PlayerInbox::MessagePtr message);
    void Claim(const PlayerInbox::Messages& messages);
    void AttemptDelete(const PlayerInbox::MessagePtr& message);
    void OnButton_ClaimAll();
    void OnSelectSocialLink(const std::string& page);
    void OnButton_ToggleInvites();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    static void Delete(const PlayerInbox::MessagePtr& message);
    void ShowTabs();
    void LoadList();
    void ShowRow(int row, int index);

    // m_showsInvites: the tab for invitations is open; m_isForInvites: the inbox was opened for its invitations
    bool m_showsInvites = false, m_isForInvites = false;
    PlayerInbox::Messages m_messages;
    PlayerInbox::MessagePtr m_read; // the open message, on the right; null: none
    // what the game's makers were last told about the inbox: whether it showed the invitations, and whether all
    // messages were read
    std::optional<std::pair<bool, bool>> m_told;
    std::vector<Ref<PanelMenuSocialInboxObject>> m_rows;
};
