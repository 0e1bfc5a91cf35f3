/*
 * Compares the window's width with wideEnough on activation and in each frame, so the widget
 * follows a change of size.
 */
#include "ui/framework/Bystander.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Widget.h"

LISTED_COMPONENT(Bystander);

void Bystander::Describe(Fields&) {}

void Bystander::OnActivated() { OnFrame(); }

void Bystander::OnFrame() { Get<Widget>()->SetEnabled(UiRoot::Width() >= wideEnough); }
