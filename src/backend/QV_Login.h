// An account that was found and that the player may use to log in.
#pragma once

#include "backend/QV_Account.h"

struct QV_Login : QV_Account
{};
