// A member in the list of an alliance. A tap offers what can be done with that member.
#pragma once

#include "engine/scene/Component.h"

#include <memory>

class Grid;
class Label;
class QV_Clan;
class Sprite;
class UserLine;
struct QV_User;

class PanelMenuAllianceMemberObject : public Component
{
public:
    Ref<Sprite> spriteBkg; // marks the player's own row
    Ref<UserLine> line;
    Ref<SceneObject> spriteOnline; // shown if the member is online
    Ref<Label> labelRole, labelLevel, labelLoyalty;
    Ref<SceneObject> objHelp; // the role, which a press explains

    /// Lists the members by their role, the leader first, then by their points for the alliance.
    static void Fill(Grid& grid, const QV_Clan& clan);

    void Describe(Fields& f) override;
    void OnButton_Info();
    void OnButton_Points();
    void OnButton_Select();

private:
    struct Member;
    void EnableMember(const Member& member);

    std::shared_ptr<QV_User> _user;
};
