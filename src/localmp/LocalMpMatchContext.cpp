#include "localmp/LocalMpMatchContext.h"

#include "localmp/session/LocalMpSessionService.h"

bool LocalMpMatchContext::IsLocalMpMatch() { return Session && Session->State() == LocalMpSessionState::InMatch; }
bool LocalMpMatchContext::IsLockstepMatch() { return IsLocalMpMatch() && Session->Role() == LocalMpRole::Lockstep; }
