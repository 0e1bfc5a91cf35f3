// Keeps both fighters in the picture, and the raised fists of a winner. Moves were filmed with one pair of figures;
// with other pairs, the camera may come too close to a body, or leave a head behind the health bars. Then it goes back,
// or a little aside.
#pragma once

#include "fight/camera/ClearView.h"
#include "fight/camera/ComingPoses.h"
#include "fight/camera/FreePicture.h"
#include "fight/presentation/BodyVolume.h"

#include <array>

class Camera;
class ControlsScript;
class LandingView;
class SceneObject;

class FightersInPicture
{
public:
    using Fighters = std::array<const ControlsScript*, 2>;
    /// Looks where the fighters are in this picture; call this before everything else. `isMove`: a move has a camera
    /// of its own.
    void UpdateFighters(const Fighters& fighters, bool isMove, bool hasCut);
    /// Whether a picture with this opening angle shows them both, perhaps after the camera has moved a little.
    bool AreShown(const Mat4& view, float fieldOfView) const;
    std::array<ShownBody, 2> ShownBodies() const;
    /// The fighters as they will be in so many seconds.
    std::array<ShownBody, 2> ShownBodiesIn(float seconds);
    /// Moves the camera so that it cuts off neither fighter. It comes closer where a body has landed.
    void KeepInPicture(Camera& camera, const LandingView& landing, bool isMove, bool hasCut);
    /// Raises the camera at once if it would still cut off a head, such as that of a tall wrestler who gets up quickly.
    void KeepHeads(Camera& camera) const;
    /// Shows the raised fists of a winner who cheers, and what they hold.
    void KeepFistsInPicture(Camera& camera, const ControlsScript& winner, bool hasCut);

private:
    std::array<SeenFighter, 2> SeenFighters(const Mat4& view) const;
    std::array<SeenFighter, 2> WithRoomToRise(std::array<SeenFighter, 2> seen, const Mat4& view,
                                              float secondsSinceLanding) const;

    Fighters m_fighters{};
    std::array<BodyVolume, 2> m_bodies;
    ComingPoses m_coming;
    std::array<float, 2> m_headHeights{}, m_rising{}; // metres, and metres a second
    // offset of the drawn camera to the right, up and back, and the speed at which this offset changes
    Vec3 m_offset{0.0f}, m_speed{0.0f};
    Vec3 m_near{0.0f}, m_nearSpeed{0.0f};   // a further offset, by which it comes closer in a move's own pictures
    Vec3 m_aside{0.0f}, m_asideSpeed{0.0f}; // and one that brings both fighters to the middle there
};
