// The 32 layers on which objects lie, by name. Cameras use them to choose what to draw, and rays what to hit.
#pragma once

#include <cstdint>
#include <string_view>

namespace Layers {

constexpr int Default = 0;
constexpr int TransparentFX = 1; // objects that are drawn separately and shown elsewhere, such as on a big screen
constexpr int UI = 5;
constexpr int Character = 8;
constexpr int MirrorViewProps = 9;
constexpr int Ground = 10;
constexpr int Displays = 11; // objects that are drawn separately and shown on the screen above the vault's door

/// The layer's number; -1 if there is none of that name.
int Find(std::string_view name);

/// Layers as a bit mask, for cameras and rays: camera.layers = Layers::Mask(Layers::Default, Layers::Character).
template <class... Layer> constexpr uint32_t Mask(Layer... layers) { return ((uint32_t{1} << layers) | ... | 0u); }

}
