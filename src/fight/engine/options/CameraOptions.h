// How the camera follows two fighters. Distances in metres, angles in degrees.
#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Math.h"

class Fields;

struct CameraOptions
{
    // whether the camera moves between a near and a far place, instead of keeping the standard distance
    bool customCameraOptions = false;
    Vec3 initialDistance{0.0f};
    Vec3 initialDistanceLeft{0.0f};
    Vec3 initialDistanceRight{0.0f};
    Vec3 initialRotation{0.0f};
    float initialFieldOfView = 0.0f;
    float movementSpeed = 15.0f;
    float minZoom = 38.0f;
    float maxZoom = 54.0f;
    float maxDistance = 22.0f; // the largest distance between the fighters
    float edgeThreshold = 3.0f;
    bool enableLookAt = false;
    float rotationSpeed = 20.0f;
    Vec3 rotationOffSet{0.0f, 4.0f, 0.0f};
    Vec3 nearPosition{0.0f};
    Vec3 nearLookAtOffset{0.0f};
    Vec3 farPosition{0.0f};
    Vec3 farLookAtOffset{0.0f};
    float lerpSpeed = 0.0f;
    float nearDistance = 0.0f;
    float farDistance = 0.0f;
    float nearFieldOfView = 0.0f;
    float farFieldOfView = 0.0f;
    float nearLookAt = 0.0f;
    float farLookAt = 0.0f;
    Curve blendCurve; // how the camera moves from near to far

    void Describe(Fields& f);
};
