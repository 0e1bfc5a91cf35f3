// A line of a chat or of the alliance's feed: a message, a member's activity, or a request to join.
#pragma once

#include "backend/clans/QV_ClanJoinRequests.h"
#include "engine/scene/Component.h"
#include "screens/chat/TalkLine.h"

#include <optional>

class Label;
class Widget;
struct QV_ClanActivity;

class PanelMenuAllianceChatObject : public Component
{
public:
    Ref<Widget> spriteBkg;
    Ref<Label> labelActivity, labelTimeAgo;
    Ref<SceneObject> objUser, objOnline; // the speaker, and a mark if they are online
    Ref<Label> labelName, labelRole;
    Ref<SceneObject> objInvite; // buttons for answering a request to join

    void Describe(Fields& f) override;
    void EnableActivity(const QV_ClanActivity& activity, const std::string& text);
    void EnableRequest(const QV_ClanJoinRequest& request);
    void EnableMessage(const TalkLine& line);
    void OnFrame() override;
    void OnButton_Accept();
    void OnButton_Reject();
    void OnButton_Info();

private:
    void Show(const std::string& text, int least);
    void ShowTime();

    std::optional<QV_ClanJoinRequest> m_request;
    std::optional<TalkLine> m_line;
    int64_t m_time = 0; // when the message, activity or request came
    int64_t m_shownAt = 0;
};
