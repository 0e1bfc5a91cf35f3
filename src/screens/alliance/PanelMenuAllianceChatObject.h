// A line of a talk or of an alliance's feed: what somebody says, what a member did, or who would like to join.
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
    Ref<SceneObject> objUser, objOnline; // who says it, and whether he is there
    Ref<Label> labelName, labelRole;
    Ref<SceneObject> objInvite; // what can be done with somebody's request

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
    int64_t m_time = 0; // when it was
    int64_t m_shownAt = 0;
};
