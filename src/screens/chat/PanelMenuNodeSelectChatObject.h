// The button that opens the chat on an alliance's map, with a mark for new messages.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

class Badge;
class QV_ChatChannel;

class PanelMenuNodeSelectChatObject : public Component
{
public:
    Ref<Badge> objBadge;

    void Describe(Fields& f) override;
    /// Shows the button, or hides it if there is no chat on the map.
    void EnableChat();
    void OnDeactivated() override { m_listening.Clear(); }
    void OnButton_Chat();

private:
    void SetBadge();
    void ShowBanner(const QV_ChatChannel& channel);

    Connections m_listening;
};
