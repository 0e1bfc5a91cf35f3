// What the player can do with another one whom a list shows: a bubble beside him offers it.
#pragma once

#include <memory>

class SceneObject;
struct QV_User;

namespace PlayerActions {

/// A tap on the row offers what can be done with that member; the player's own row opens his profile.
void Offer(SceneObject& row, const std::shared_ptr<const QV_User>& user);

}
