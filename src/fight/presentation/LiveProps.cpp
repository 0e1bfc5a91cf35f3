/*
 * Turns a move's events and modifiers into timed parts, and poses the props for any given moment.
 * Bring needs a finished stage and wrestler, since it hangs the props on them. Show keeps no
 * clock, so its caller can jump back to the start.
 */
#include "fight/presentation/LiveProps.h"

#include "engine/anim/LegacyAnimation.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/cards/Card.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/ModifierManager.h"

void LiveProps::Bring(const Card& card, const MoveInfo& move, SceneObject& stage, SceneObject& wrestler)
{
    m_parts.clear();
    const auto after = [&](int frame) { return static_cast<float>(frame) / static_cast<float>(move.fps); };
    for (const CustomEvent& event : move.customEvents) {
        // A weapon stays until the move's end unless an OFF event shortens that: at 30 frames per
        // second, ON at 15 and OFF at 60 give 0.5 to 2 s.
        if (event.m_event == eEventNames::OnWeaponOFF && !m_parts.empty()) m_parts.back().end = after(event.startFrame);
        if (event.m_event != eEventNames::OnWeaponON) continue;
        const auto weapon = ModifierManager::LoadProp("Weapons", event.stringValue);
        SceneObject* hand = wrestler.FindDeep("zpl R Hand");
        if (weapon && hand)
            m_parts.push_back({weapon->Instantiate(hand), "default", after(event.startFrame), after(move.totalFrames)});
    }
    if (!card.m_alwaysModifierOn && !card.m_isModifierActive) return;
    for (const ModifierObject& object : move.modifiers) {
        const auto original = ModifierManager::LoadProp("Modifiers", EnumText(object.m_type));
        if (!original) continue;
        SceneObject& prop = original->Instantiate(&stage);
        // the place counts from the ring's middle, beside which the wrestler begins
        prop.SetLocalPosition(object.m_position + move.m_resetPosition);
        prop.SetLocalRotation(FromEuler(object.m_rotation));
        for (const ModifierState& state : object.m_state) {
            if (state.m_state == eModifierState::ENABLE) continue;
            // At 30 frames per second, states at frames 0 and 45 with an m_rangeMax of 90 become 0
            // to 1.5 s and 1.5 to 3 s.
            if (!m_parts.empty()) m_parts.back().end = after(state.m_frame);
            m_parts.push_back({prop, EnumText(state.m_state), after(state.m_frame), after(object.m_rangeMax)});
        }
    }
}

void LiveProps::Show(float seconds) const
{
    // Needs a loop of its own: several parts can share one prop, and a later part would hide it
    // again.
    for (const Part& part : m_parts) part.prop->SetActive(false);
    for (const Part& part : m_parts) {
        if (seconds < part.begin || seconds >= part.end) continue;
        part.prop->SetActive(true);
        auto* animation = part.prop->GetInChildren<LegacyAnimation>(true);
        LegacyState* state = animation && animation->Play(part.clip) ? animation->State(part.clip) : nullptr;
        if (!state) continue;
        // Set by hand and sampled at once, so that the clip follows the given seconds.
        state->time = seconds - part.begin;
        animation->Sample();
    }
}
