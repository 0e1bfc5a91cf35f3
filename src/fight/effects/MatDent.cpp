#include "fight/effects/MatDent.h"

#include "engine/base/Fields.h"
#include "engine/render/models/TautSheet.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXObject.h"

void MatDent::Describe(Fields& f) { MEMBERS(f, depth); }

void MatDent::OnActivated()
{
    TautSheet::StrikeAt(Object().Position(), depth);
    const auto* effect = Object().GetInParents<VFXObject>();
    const SceneObject* body = effect ? effect->PlaysAt() : nullptr;
    if (const auto* fighter = body ? body->GetInParents<ControlsScript>() : nullptr)
        ViewKeeper::FeelFall(*fighter, depth);
}
