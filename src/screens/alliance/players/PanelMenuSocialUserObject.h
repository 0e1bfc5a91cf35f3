// A player in the results of a search, with their alliance. A tap offers what can be done with that player.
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

    /// Returns the user, and adds the alliance that is named in their stored data.
    static User WithAlliance(const QV_User& user);

    void Describe(Fields& f) override;
    void EnableMember(const User& user);
    void OnButton_Select();

private:
    User _user;
};
