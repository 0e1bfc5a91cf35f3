// A member of an alliance in a list. A press offers what can be done with him.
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
    Ref<Sprite> spriteBkg; // behind the player himself
    Ref<UserLine> line;
    Ref<SceneObject> spriteOnline; // he sits at his game
    Ref<Label> labelRole, labelLevel, labelLoyalty;
    Ref<SceneObject> objHelp; // the role, which a press explains

    /// Its leader first, then by role and by what they have done for it.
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
