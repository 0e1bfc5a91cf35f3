/*
 * Places two bars at equal distances left and right of the middle and tweens them between a
 * visible position and one far outside. InitEdge has to run before the first move, since both
 * positions are derived from m_shown, and Make sees to that order.
 */
#include "ui/shared/PanelMenuEdgeObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/tweens/Tweens.h"
#include "ui/framework/UIManager.h"

LISTED_COMPONENT(PanelMenuEdgeObject);

void PanelMenuEdgeObject::Describe(Fields& f)
{
    MEMBERS(f, objLeft, objRight, edgePadding);
    SKIPPED(f, m_shown);
}

Ref<PanelMenuEdgeObject> PanelMenuEdgeObject::Make(SceneObject& screen)
{
    // The empty result needs no check by the caller as long as it only goes to Slide, which
    // ignores it.
    if (!UIManager::GetResolutionX()) return {};
    auto edge = Templates::Make<PanelMenuEdgeObject>("03_UI_Assets/Prefabs/Menu/PanelMenuEdgeObject", screen);
    if (!edge) return edge;
    edge->InitEdge(UIManager::GetRelativeSize().x);
    // With a time of zero, this parks the bars outside before the first Slide.
    edge->DisableEdge(0.0f);
    return edge;
}

void PanelMenuEdgeObject::Slide(const Ref<PanelMenuEdgeObject>& edge, bool isOn, float time)
{
    if (!edge) return;
    if (isOn)
        edge->EnableEdge(time);
    else
        edge->DisableEdge(time);
}

// For a width of 1000 and a padding of 30, each bar's middle stands 470 units from the centre.
void PanelMenuEdgeObject::InitEdge(float width) { m_shown = width / 2 - edgePadding; }

void PanelMenuEdgeObject::Move(float time, float further)
{
    const float away = m_shown + further;
    const TweenOptions smoothly{.ease = Ease::InOut};
    TweenPosition::Begin(*objLeft, time, {-away, 0.0f, 0.0f}, smoothly);
    TweenPosition::Begin(*objRight, time, {away, 0.0f, 0.0f}, smoothly);
}

void PanelMenuEdgeObject::EnableEdge(float time) { Move(time, 0.0f); }

void PanelMenuEdgeObject::DisableEdge(float time)
{
    // Added to the visible distance, so 470 becomes 1494.
    constexpr float outside = 1024.0f;
    Move(time, outside);
}
