// A message in the list of the inbox.
#pragma once

#include "engine/scene/SceneObject.h"
#include "player/inbox/InboxMessage.h"

class CountdownLabel;
class Label;
class Sprite;

class PanelMenuSocialInboxObject : public Component
{
public:
    Ref<Sprite> spriteMessage; // an envelope, dark once the message is read
    Ref<Label> labelName, labelDesc;
    Ref<SceneObject> objTimer; // the remaining time, in place of the text, for messages that expire
    Ref<CountdownLabel> labelTimer;
    Ref<SceneObject> objClaim, objClaimed; // shown if the message has a reward: to be claimed, or claimed already
    Ref<SceneObject> objSelected;

    void Describe(Fields& f) override;
    /// Shows a message; null: the row is empty.
    void EnableMessage(std::shared_ptr<InboxMessage> message);
    void Highlight(bool isRead);
    const std::shared_ptr<InboxMessage>& Message() const { return _message; }
    void OnButton_Select();

private:
    std::shared_ptr<InboxMessage> _message;
};
