/*
 * Runs the platform's sine, cosine, power, exponential, logarithm and quaternion functions over a
 * fixed series of inputs and folds the results into one hash.
 */
#include "determinism/services/MathFingerprint.h"

#include "engine/base/Fnv1a.h"
#include "engine/base/Math.h"
#include "engine/data/Text.h"

#include <bit>
#include <cmath>

uint64_t MathFingerprint::Compute()
{
    uint64_t hash = Fnv1a::Offset64;
    // Hashes the bits, not the number, so a difference in the last place is enough to change the
    // result.
    auto add = [&](float value) { hash = Fnv1a::Step64(hash, uint64_t{std::bit_cast<uint32_t>(value)}); };
    for (int i = 0; i < Inputs; ++i) {
        auto b = static_cast<float>(i);
        // The angles run from -12.7 to about 13.27, roughly two turns either way.
        float angle = b * 0.4123f + -12.7f;
        add(std::sin(angle));
        add(std::cos(angle));
        add(std::pow(b * 0.031f + 1.0f, b * 0.07f + 0.5f));
        add(std::exp(angle * 0.1f));
        add(std::log(b + 1.0f));
        Quat turn = glm::angleAxis(Radians(angle * 17.0f), Vec3(0.0f, 1.0f, 0.0f));
        for (float part : {turn.x, turn.y, turn.z, turn.w}) add(part);
    }
    return hash;
}

std::string MathFingerprint::Hex() { return Text::Format("{0:x16}", Compute()); }
