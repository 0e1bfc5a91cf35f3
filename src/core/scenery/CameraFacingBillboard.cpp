#include "core/scenery/CameraFacingBillboard.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

void CameraFacingBillboard::Describe(Fields& f) { f("m_Camera", m_Camera).SetByCode(); }

void CameraFacingBillboard::OnFrame()
{
    if (m_Camera) Object().SetRotation(m_Camera->Object().Rotation());
}
