// What the player reads once something that he did for his alliance has worked, or hasn't.
#pragma once

#include "social/alliance/AllianceManager.h"

namespace AllianceAnswers {

void Tell(const AllianceManager::Success& success);
void Tell(const AllianceManager::Failure& failure);

}
