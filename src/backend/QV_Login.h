// An account with which the player may log in.
#pragma once

#include "backend/QV_Account.h"

struct QV_Login : QV_Account
{};
