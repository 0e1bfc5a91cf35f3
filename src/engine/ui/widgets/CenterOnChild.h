// Keeps one child of its object in the middle of the scroll view around it, for pages, tabs and banners.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class CenterOnChild : public Component
{
public:
    float springStrength = 8.0f;
    float nextPageThreshold = 60.0f; // a drag of at least that many units turns to the next page
    /// Raised when another child becomes the centred one.
    Event<SceneObject&> centered;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

    void CenterOn(SceneObject& child);
    /// Centres the child that is nearest to the middle.
    void Recenter();

private:
    void TurnPage();

    Ref<SceneObject> m_centered;
    Vec3 m_dragStart{0.0f};
    Connection m_onDragStarted;
    Connection m_onDragEnded;
};
