#include "engine/render/effects/GlowPicture.h"

#include "engine/base/Math.h"
#include "engine/render/Texture.h"

std::shared_ptr<Texture> GlowPicture()
{
    constexpr int side = 64;
    static std::weak_ptr<Texture> shared;
    if (std::shared_ptr<Texture> known = shared.lock()) return known;
    std::vector<uint8_t> pixels;
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            Vec2 place = (Vec2(x, y) + 0.5f) / (side * 0.5f) - 1.0f;
            pixels.push_back(static_cast<uint8_t>(glm::smoothstep(0.0f, 1.0f, 1.0f - glm::length(place)) * 255.0f));
        }
    std::shared_ptr<Texture> made = Texture::Create(side, side, TextureFormat::Alpha, pixels.data());
    shared = made;
    return made;
}
