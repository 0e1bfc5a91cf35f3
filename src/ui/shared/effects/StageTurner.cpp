/*
 * Passes only the horizontal part of a drag on to MenuManager.
 */
#include "ui/shared/effects/StageTurner.h"

#include "engine/scene/ListedComponent.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(StageTurner);

void StageTurner::OnDrag(Vec2 delta) { MenuManager::OnUnitDragEvent(delta.x); }
