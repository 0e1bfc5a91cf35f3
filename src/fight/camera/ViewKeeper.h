// Moves the camera for the drawn picture. While no move has a camera of its own, it comes close to the fighters
// (RingView). In a move's own pictures, it keeps both fighters in the picture (FightersInPicture) and goes to where
// their faces are seen (RoundView). The fight isn't affected: after drawing, the camera returns to where the step left
// it.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"
#include "fight/camera/CameraGlide.h"
#include "fight/camera/CameraShot.h"
#include "fight/camera/FaceShot.h"
#include "fight/camera/FightCuts.h"
#include "fight/camera/FightersInPicture.h"
#include "fight/camera/LadderView.h"
#include "fight/camera/LandingView.h"
#include "fight/camera/RingView.h"
#include "fight/camera/RoundView.h"
#include "fight/presentation/DrawnPoses.h"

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
    static void ShakeForFall(const ControlsScript& fighter, float dent);
    /// Moves the camera closer as this fighter's blow lands.
    static void CloseInForBlow(const ControlsScript& striker);
    /// Whether the next picture shows another view than the last one.
    static bool IsCutting();
    /// Whether this picture shows another view than the one before; until PictureStage::CAMERA, the same of the last
    /// picture.
    static bool HasCut();
    /// Whether the picture shows the face of a fighter who begins a super.
    static bool ShowsFace();
    /// Whether it is the face of this player's fighter.
    static bool ShowsFaceOf(int playerNum);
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
    void ComeCloser(Camera& camera, const FightersInPicture::Fighters& fighters, bool hasCut);
    /// Whether a move shows its own pictures.
    bool IsMove() const { return m_ringShare <= 0.0f; }
    /// Whether the winner is shown alone from the next picture on.
    bool IsWinnerNew() const;
    /// Shows the face of a fighter who begins a super. The opponent isn't drawn then, whose back would often hide it.
    void ShowFace(Camera& camera, const FightersInPicture::Fighters& fighters);

    FightCuts m_cuts;
    FightersInPicture m_fighters;
    LandingView m_landing;
    RingView m_ring;
    float m_ringShare = 0.0f; // how far the camera has gone from where the fight has it to where m_ring has it
    RoundView m_round;
    LadderView m_ladder;
    CameraGlide m_glide;
    bool m_showsWinner = false; // whether the fight is over, so that only the winner is shown
    FaceShot m_face;
    CameraShot m_drawn;    // the last picture
    bool m_hasCut = false; // whether it showed another view than the one before
    // what is put back after drawing: the camera's pose and field of view, and what isn't drawn in this picture
    DrawnPoses m_pose;
    Ref<Camera> m_camera; // null while nothing has to be put back
    float m_fieldOfView = 0.0f;
    std::vector<Ref<MeshRenderer>> m_hidden;
    Connection m_supers;
    ForPicture m_picture;
};
