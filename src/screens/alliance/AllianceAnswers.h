// Tells the player whether an action for the alliance has worked. Errors are always shown, whatever the servers'
// settings say, since players should learn why nothing has happened.
#pragma once

#include "social/alliance/AllianceManager.h"

namespace AllianceAnswers {

void ShowSuccess(const AllianceManager::Success& success);
void ShowSuccess(const AllianceManager::Failure& failure);
}
