// What waits for the player: a list of messages on the left, the one that he reads on the right. What it holds becomes
// his with "Claim", or all of it at once. Alliances that want him have a tab of their own.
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
    Ref<Label> labelEmpty;
    Ref<SceneObject> buttonClaimAll;
    Ref<PanelMenuSocialInboxMessage> inboxMessage;
    Ref<Grid> gridLinks;         // to the game's pages of the web
    Ref<SceneObject> objInvites; // whether he wants any
    Ref<PanelMenuSettingsToggleObject> toggleInvites;

    static void ShowInvites();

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

    bool m_showsInvites = false, m_isForInvites = false; // he comes for them
    PlayerInbox::Messages m_messages;
    PlayerInbox::MessagePtr m_read;              // the one on the right; null for none
    std::optional<std::pair<bool, bool>> m_told; // of which list it was reported, and whether all was read
    std::vector<Ref<PanelMenuSocialInboxObject>> m_rows;
};
