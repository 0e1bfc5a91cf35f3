// A soft round glow, white with falling alpha: the default picture of lamps, flashes, sparks and beams. It stays in
// memory while it is used.
#pragma once

#include <memory>

class Texture;

std::shared_ptr<Texture> GlowPicture();
