// Opens the talk on a map that an alliance crosses together, and tells whether something was said since.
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
    /// Hides where nobody can talk.
    void EnableChat();
    void OnDeactivated() override { m_listening.Clear(); }
    void OnButton_Chat();

private:
    void SetBadge();
    void Tell(const QV_ChatChannel& channel);

    Connections m_listening;
};
