#include "fight/hud/PanelGameQTE.h"

#include "engine/base/Fields.h"

Event<QTEInfo::EventType, float>& PanelGameQTE::OnQTEDisplayEvent = *new Event<QTEInfo::EventType, float>;
Event<>& PanelGameQTE::OnQTEResetEvent = *new Event<>;

void PanelGameQTE::DescribeStatics(Fields& f) { MEMBERS(f, _info, _ladderCount); }
