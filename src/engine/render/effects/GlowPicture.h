// A soft round glow, white with falling alpha: what lamps, flashes, sparks and beams are made of where they have no
// picture of their own. Shared while somebody holds it.
#pragma once

#include <memory>

class Texture;

std::shared_ptr<Texture> GlowPicture();
