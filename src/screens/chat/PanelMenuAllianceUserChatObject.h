// A private chat in the list: the other player, and the last message.
#pragma once

#include "engine/scene/Component.h"
#include "screens/chat/PrivateChats.h"

class Badge;
class Label;

class PanelMenuAllianceUserChatObject : public Component
{
public:
    Ref<Label> labelName, labelLast, labelTimeAgo;
    Ref<Badge> badgeNew;

    void Describe(Fields& f) override;
    void EnableTalk(const PrivateTalk& talk);
    void OnButton_Select();

private:
    std::shared_ptr<const QV_User> _user;
};
