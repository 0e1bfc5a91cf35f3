#include "game/stage/MenuCharacterBase.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

void MenuCharacterBase::Describe(Fields& f) { MEMBERS(f, State, Opponent, rotBase, dragSpeed); }

void MenuCharacterBase::OnCreated() { rotBase = Object().LocalRotation(); }

void MenuCharacterBase::SetRotation(float pixels)
{
    constexpr float degreesPerPixel = -35.0f, fastest = 5000.0f;
    dragSpeed = std::clamp(pixels * degreesPerPixel, -fastest, fastest);
}

void MenuCharacterBase::ResetRotation()
{
    Object().SetLocalRotation(rotBase);
    dragSpeed = 0.0f;
}

void MenuCharacterBase::Mirror() { rotBase = {rotBase.w, rotBase.x, -rotBase.y, -rotBase.z}; }

void MenuCharacterBase::OnFrame()
{
    // how quickly a turn slows down: the multiple of its speed that it loses per second
    constexpr float slowing = 10.0f;
    if (dragSpeed == 0.0f) return;
    dragSpeed *= 1.0f - std::clamp(slowing * Time::Delta(), 0.0f, 1.0f);
    if (std::abs(dragSpeed) < 0.1f) dragSpeed = 0.0f;
    Object().SetLocalRotation(FromEuler({0.0f, dragSpeed * Time::Delta(), 0.0f}) * Object().LocalRotation());
}
