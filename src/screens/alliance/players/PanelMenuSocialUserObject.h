// A player whom somebody has looked for, and his alliance. A press offers what can be done with him.
#pragma once

#include "engine/scene/Component.h"

#include <memory>

class Label;
class UserLine;
struct QV_User;

class PanelMenuSocialUserObject : public Component
{
public:
    using User = std::shared_ptr<const QV_User>;

    Ref<UserLine> line;
    Ref<Label> labelLevel, labelTag;

    /// What he has stored tells which alliance he is in.
    static User WithAlliance(const QV_User& user);

    void Describe(Fields& f) override;
    void EnableMember(const User& user);
    void OnButton_Select();

private:
    User _user;
};
