// Offers what can be done with another player in a list, as buttons beside the row.
#pragma once

#include <memory>

class SceneObject;
struct QV_User;

namespace PlayerActions {

/// Shows the buttons for a row. The player's own row opens the profile instead.
void Offer(SceneObject& row, const std::shared_ptr<const QV_User>& user);

}
