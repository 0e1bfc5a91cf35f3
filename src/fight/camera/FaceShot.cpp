#include "fight/camera/FaceShot.h"

#include <cmath>
#include <utility>

static constexpr float wholeSeconds = 0.75f;
static constexpr float far = 1.6f, near = 1.4f; // metres from the camera to the face, at the beginning and at the end

void FaceShot::Begin(size_t fighter)
{
    m_fighter = fighter;
    m_left = wholeSeconds;
    m_isNew = true;
}

/// The side from which most of the face is seen; zero if it is hidden from everywhere. The camera stays on its side of
/// the fighter, so that left remains left.
Vec3 FaceShot::BestSide(const std::array<ShownBody, 2>& bodies, Vec3 usualEye) const
{
    constexpr float widest = 80.0f, step = 10.0f; // degrees to both sides of where the face looks
    constexpr float lower = -0.12f;               // the camera looks up at the face a little
    constexpr float least = 0.45f;                // share of the face that must be seen
    constexpr float price = 0.15f;                // what the widest angle must gain
    const ShownBody& body = bodies[m_fighter];
    const Vec3 ahead = glm::normalize(Vec3(body.ahead.x, 0.0f, body.ahead.z));
    Vec3 best(0.0f);
    float most = least;
    for (float turn = -widest; turn <= widest; turn += step) {
        const Vec3 side = glm::normalize(FromEuler({0.0f, turn, 0.0f}) * ahead + Vec3(0.0f, lower, 0.0f));
        if (glm::dot(side, usualEye - body.face) < 0.0f) continue;
        const float seen = FaceShown(bodies, m_fighter, body.face + side * far) - price * std::abs(turn) / widest;
        if (seen <= most) continue;
        most = seen;
        best = side;
    }
    return best;
}

std::optional<FaceShot::View> FaceShot::CurrentView(const std::array<ShownBody, 2>& bodies, Vec3 usualEye, float passed)
{
    constexpr float lag = 0.08f;
    constexpr float below = 0.04f; // metres from the face down to the middle of the picture, with room for hats above
    if (m_left <= 0.0f) return std::nullopt;
    const Vec3 face = bodies[m_fighter].face;
    if (std::exchange(m_isNew, false)) {
        m_side = BestSide(bodies, usualEye);
        m_face = face;
        m_faceSpeed = Vec3(0.0f);
        if (m_side == Vec3(0.0f)) m_left = 0.0f;
        if (!IsOn()) return std::nullopt;
    }
    m_face = SmoothDamp(m_face, face, m_faceSpeed, lag, passed);
    const float distance = glm::mix(near, far, m_left / wholeSeconds);
    const Vec3 place = m_face + m_side * distance;
    return View{place - Vec3(0.0f, below, 0.0f), -m_side};
}
