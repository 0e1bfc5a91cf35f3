// What waits for the player: a list of messages on the left, the one that he reads on the right. What it holds becomes
// his with "Claim", or all of it at once.
#pragma once

#include "player/inbox/PlayerInbox.h"
#include "ui/framework/PanelBase.h"

class Label;
class PanelMenuSocialInboxMessage;
class PanelMenuSocialInboxObject;
class ScrollView;
class UIListWrap;

// At rest: invitations to alliances, which have a list of their own.
class PanelMenuSocialInbox : public PanelBase
{
public:
    Ref<ScrollView> scrollInbox;
    Ref<UIListWrap> gridList;
    Ref<Label> labelEmpty;
    Ref<SceneObject> buttonClaimAll;
    Ref<PanelMenuSocialInboxMessage> inboxMessage;

    void Describe(Fields& f) override;
    void Read(const PlayerInbox::MessagePtr& message);
    void Claim(const PlayerInbox::Messages& messages);
    void Delete(const PlayerInbox::MessagePtr& message);
    void OnButton_ClaimAll();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    void LoadList();
    void ShowRow(int row, int index);

    PlayerInbox::Messages m_messages;
    PlayerInbox::MessagePtr m_read; // the one on the right; null for none
    std::vector<Ref<PanelMenuSocialInboxObject>> m_rows;
};
