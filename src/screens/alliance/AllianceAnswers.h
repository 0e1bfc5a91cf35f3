// Tells the player whether an action for the alliance has worked. No setting of the servers hides errors, since players
// should learn why nothing has happened.
#pragma once

#include "social/alliance/AllianceManager.h"

namespace AllianceAnswers {

void Tell(const AllianceManager::Success& success);
void Tell(const AllianceManager::Failure& failure);

}
