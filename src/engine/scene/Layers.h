// The 32 layers on which objects lie, by name. Cameras choose by them what they draw, and rays what they can hit.
#pragma once

#include <cstdint>
#include <string_view>

namespace Layers {

constexpr int Default = 0;
constexpr int TransparentFX = 1; // what is drawn apart and shown elsewhere, such as on a big screen
constexpr int UI = 5;
constexpr int Character = 8;
constexpr int MirrorViewProps = 9;
constexpr int Ground = 10;
constexpr int Displays = 11; // the same as TransparentFX, for small screens beside a big one

/// -1 when there is none of that name.
int Find(std::string_view name);

/// As cameras and rays want them: camera.layers = Layers::Mask(Layers::Default, Layers::Character).
template <class... Layer> constexpr uint32_t Mask(Layer... layers) { return ((uint32_t{1} << layers) | ... | 0u); }

}
