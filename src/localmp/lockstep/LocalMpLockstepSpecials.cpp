#include "localmp/lockstep/LocalMpLockstepSpecials.h"

#include "engine/base/Fields.h"

void LocalMpLockstepSpecials::DescribeStatics(Fields& f) { MEMBERS(f, LeftCardFramesP1, LeftCardFramesP2); }
