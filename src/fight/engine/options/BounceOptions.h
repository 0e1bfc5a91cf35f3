// How fighters bounce off the floor or off the edge of the ring.
#pragma once

#include "fight/kinds/Sizes.h"

#include <memory>

class AudioClip;
class Fields;
class ObjectTemplate;

struct BounceOptions
{
    Sizes bounceForce = Sizes::None;
    std::shared_ptr<ObjectTemplate> bouncePrefab;
    float bounceKillTime = 2.0f; // seconds until the effect disappears
    float minimumBounceForce = 30.0f;
    float maximumBounces = 2.0f;
    bool shakeCamOnBounce = true;
    float shakeDensity = 0.6f;
    std::shared_ptr<AudioClip> bounceSound;

    void Describe(Fields& f);
};
