#include "fight/hud/PanelGameQTEObject.h"

#include "engine/base/Fields.h"

void PanelGameQTEObject::Describe(Fields& f) { SKIPPED(f, _type, m_touches); }

void PanelGameQTEObject::EnableQTE(EventType type, float, const QTEInfo&)
{
    _type = type;
    Object().SetActive(true);
}

void PanelGameQTEObject::LocalMpAbort() { DisableQTE(); }

void PanelGameQTEObject::DisableQTE()
{
    m_touches.Clear();
    StopAllRoutines();
    Object().SetActive(false);
}

void PanelGameQTEObject::Report(EventResult result, int count, bool isLast) const
{
    PanelGameQTE::OnQTEResultEvent(_type, result, count, isLast);
}
