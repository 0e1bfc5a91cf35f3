// Moves the camera for the drawn picture. While no move has a camera of its own, it comes close to the fighters
// (RingView). Moves were filmed with one pair of figures; with other pairs, the camera may come too close to a body, or
// leave a head behind the health bars. Then the picture is drawn from farther back, or from a little aside. Where a
// body lands, the picture shakes, and continues to show both fighters. The fight isn't affected: after drawing, the
// camera returns to where the step left it.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"
#include "fight/camera/FaceShot.h"
#include "fight/camera/FreePicture.h"
#include "fight/camera/RingView.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/DrawnPoses.h"

#include <array>
#include <vector>

class Camera;
class ControlsScript;
class MeshRenderer;

class ViewKeeper final : public Component
{
public:
    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;
    /// Shakes the picture as this fighter bends the mat by so many metres; more if the fighter is heavy.
    static void FeelFall(const ControlsScript& fighter, float dent);
    /// Moves the camera closer as this fighter's blow lands.
    static void FeelBlow(const ControlsScript& striker);
    /// Whether the next picture shows another view than the last one.
    static bool IsCutting();
    /// Whether this picture shows another view than the one before; until PictureStage::CAMERA, the same of the last
    /// picture.
    static bool HasCut();
    /// Whether the picture shows the face of a fighter who begins a super.
    static bool ShowsFace();
    /// While this exists, the camera is where the last picture was drawn from. So the HUD and the big screen find out
    /// where the player sees something.
    class AsDrawn
    {
    public:
        AsDrawn();
        ~AsDrawn();
        AsDrawn(const AsDrawn&) = delete;
        AsDrawn& operator=(const AsDrawn&) = delete;

    private:
        DrawnPoses m_pose;
        float m_fieldOfView = 0.0f;
    };

private:
    void Move();
    void PutBack();
    /// Moves the camera to where `m_ring` sees both fighters, unless something else has taken it over.
    void ComeCloser(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut);
    /// Goes round the fighters in a move's own pictures, to where the faces are seen.
    void GoRound(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut);
    void KeepInPicture(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut);
    /// Shows the raised fists of a winner who cheers, and what they hold.
    void KeepCheerInPicture(Camera& camera, const ControlsScript& winner, bool hasCut);
    /// Keeps the view in which a body has landed if the move's camera cuts to another one without both fighters.
    /// Returns whether the picture has a cut.
    bool StayAtLanding(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut);
    /// Measures how fast the head of a fighter rises who leaps up from a lying opponent: in a move's own pictures, the
    /// camera is close then, and makes room in time.
    void FollowHeads(const std::array<const ControlsScript*, 2>& fighters, bool hasCut);
    std::array<SeenFighter, 2> Seen(const Mat4& view, const std::array<const ControlsScript*, 2>& fighters) const;
    std::array<SeenFighter, 2> WithRoomToRise(std::array<SeenFighter, 2> seen, const Mat4& view,
                                              const std::array<const ControlsScript*, 2>& fighters) const;
    /// How the camera draws a picture.
    struct Drawn
    {
        Ref<SceneObject> parent;
        Pose pose;
        float fieldOfView = 0.0f;
        Vec3 place{0.0f}, ahead{0.0f}, up{0.0f}; // in the world
        Vec3 middle{0.0f};                       // between both fighters
    };
    static Drawn DrawnBy(const Camera& camera);
    std::array<ShownBody, 2> Shown(const std::array<const ControlsScript*, 2>& fighters) const;
    /// Shows the face of a fighter who begins a super. The opponent isn't drawn then, whose back would often hide it.
    void ShowFace(Camera& camera, const std::array<const ControlsScript*, 2>& fighters);
    /// Leads the camera to a new view that is so near the old one that a cut would look like a jerk.
    void Glide(Camera& camera);
    float JoltNow() const;
    bool HasLeapt(const Camera& camera);

    RingView m_ring;
    float m_ringShare = 0.0f; // how far the camera has gone from where the fight has it to where m_ring has it
    std::array<BodyVolume, 2> m_bodies;
    std::array<float, 2> m_headHeights{}, m_rising{}; // metres, and metres a second
    // degrees by which the drawn camera has gone round the fighters, and where it goes
    float m_turn = 0.0f, m_turnSpeed = 0.0f, m_turnWanted = 0.0f;
    float m_secondsToLook = 0.0f; // seconds until the camera looks again for a clear view
    // offset of the drawn camera to the right, up and back, and the speed at which this offset changes
    Vec3 m_offset{0.0f}, m_speed{0.0f};
    Vec3 m_near{0.0f}, m_nearSpeed{0.0f};   // a further offset, by which it comes closer in a move's own pictures
    Vec3 m_aside{0.0f}, m_asideSpeed{0.0f}; // and one that brings both fighters to the middle there
    Vec3 m_place{0.0f}, m_ahead{0.0f};      // the camera's place and direction in the last frame
    // by how many metres the last landing body shakes the camera up and down, and the seconds since it landed; at
    // first, it is as if that were long ago
    float m_jolt = 0.0f, m_joltSeconds = 99.0f;
    // the last view of the move's camera, and whether the picture stays there since a body has landed
    Mat4 m_view{1.0f};
    float m_viewAngle = 0.0f;
    bool m_stays = false;
    // what is put back after drawing: the camera's pose and field of view
    DrawnPoses m_pose;
    Ref<Camera> m_camera; // null while nothing has to be put back
    float m_fieldOfView = 0.0f;
    Drawn m_drawn; // the last picture
    // The view to which the camera glides, the one from which it comes, and which part of the way is left, from 1 to 0.
    Drawn m_next, m_from;
    float m_glide = 0.0f;
    // Whether the camera may be on its way between two views of a move, since its clip has frames of 1/30 s. The old
    // view is drawn for this one frame.
    bool m_isOnWay = false;
    int m_framesOnWay = 0;
    FaceShot m_face;
    std::vector<Ref<MeshRenderer>> m_hidden; // what isn't drawn in this picture
    bool m_hasCut = false;                   // whether the last picture showed another view than the one before
    Connection m_supers;
    ForPicture m_picture;
};
