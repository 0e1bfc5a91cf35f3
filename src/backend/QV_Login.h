// An account that was found, by which the player may log in.
#pragma once

#include "backend/QV_Account.h"

struct QV_Login : QV_Account
{};
