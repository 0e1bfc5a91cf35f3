#include "fight/effects/MatDent.h"

#include "engine/base/Fields.h"
#include "engine/render/models/TautSheet.h"
#include "engine/scene/SceneObject.h"

void MatDent::Describe(Fields& f) { MEMBERS(f, depth); }

void MatDent::OnActivated() { TautSheet::StrikeAt(Object().Position(), depth); }
