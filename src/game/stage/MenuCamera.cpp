#include "game/stage/MenuCamera.h"

#include "engine/base/Fields.h"
#include "engine/render/Screen.h"

#include <algorithm>

void MenuCamera::Describe(Fields& f) { MEMBERS(f, state, at, transitionTime); }

Vec3 MenuCamera::From() const
{
    constexpr float designedFor = 16.0f / 9.0f;
    return at + (Object().Position() - at) * std::max(designedFor / Screen::Aspect(), 1.0f);
}
