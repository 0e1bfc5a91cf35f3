#include "fight/hud/PanelGameQTE.h"

#include "engine/base/Fields.h"

void PanelGameQTE::DescribeStatics(Fields& f) { MEMBERS(f, _info, _ladderCount); }
