// Tells the player whether an action for the alliance has worked.
#pragma once

#include "social/alliance/AllianceManager.h"

namespace AllianceAnswers {

void Tell(const AllianceManager::Success& success);
void Tell(const AllianceManager::Failure& failure);

}
