#include "engine/render/effects/Billboard.h"

#include "engine/base/Fields.h"
#include "engine/render/Texture.h"
#include "engine/render/effects/GlowPicture.h"
#include "engine/scene/SceneObject.h"

void Billboard::Describe(Fields& f) { MEMBERS(f, texture, size, color, isAdditive); }

void Billboard::AddTo(SceneView& view)
{
    if (!texture) texture = GlowPicture();
    auto& quads = view.Quads(texture, isAdditive ? CanvasBlend::Additive : CanvasBlend::Normal);
    view.AddBillboard(quads, Object().Position(), size, 0.0f, color.Packed());
}
