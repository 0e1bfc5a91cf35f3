// A line of an alliance's feed: something that a member did, or somebody who would like to join.
#pragma once

#include "backend/clans/QV_ClanJoinRequests.h"
#include "engine/scene/Component.h"

#include <optional>

class Label;
class Widget;
struct QV_ClanActivity;

class PanelMenuAllianceChatObject : public Component
{
public:
    Ref<Widget> spriteBkg;
    Ref<Label> labelActivity, labelTimeAgo;
    Ref<SceneObject> objInvite; // what can be done with somebody's request

    void Describe(Fields& f) override;
    void EnableActivity(const QV_ClanActivity& activity, const std::string& text);
    void EnableRequest(const QV_ClanJoinRequest& request);
    void OnButton_Accept();
    void OnButton_Reject();
    void OnButton_Info();

private:
    void Show(const std::string& text, bool isRequest);

    std::optional<QV_ClanJoinRequest> m_request;
};
