// A close picture of a fighter's face, with which a super begins. If the fighter's own arms hide the face from
// everywhere, there is no such picture.
#pragma once

#include "engine/base/Math.h"
#include "fight/camera/ClearView.h"

#include <array>
#include <cstddef>
#include <optional>

class FaceShot
{
public:
    static constexpr float fieldOfView = 34.0f;
    struct View
    {
        Vec3 place, ahead; // where the camera stands, and the direction in which it looks
    };

    /// Shows the face of this one of the two fighters from the next picture on.
    void Begin(size_t fighter);
    /// The view of the face, while it is to be seen. `usualEye` is where the camera would stand otherwise.
    std::optional<View> CurrentView(const std::array<ShownBody, 2>& bodies, Vec3 usualEye, float passed);
    /// Call when a picture is finished, with the seconds that it lasts. So IsOn is the same for everything in a
    /// picture.
    void CountDown(float seconds) { m_left -= seconds; }
    bool IsOn() const { return m_left > 0.0f; }
    size_t Fighter() const { return m_fighter; }

private:
    Vec3 BestSide(const std::array<ShownBody, 2>& bodies, Vec3 usualEye) const;

    size_t m_fighter = 0;
    float m_left = 0.0f; // seconds until it ends
    bool m_isNew = false;
    Vec3 m_side{0.0f};                    // the direction from the face to the camera
    Vec3 m_face{0.0f}, m_faceSpeed{0.0f}; // what the camera looks at: it follows the face a little late
};
