/*
 * Poses the camera for each drawn picture and undoes this afterwards. The CAMERA stage runs Move,
 * which remembers the pose and field of view that the fight has set, lets the helpers change them
 * one after another, and keeps the result in m_drawn for the next picture to start from. The
 * second callback runs PutBack, so the fight finds its own camera again. The static functions
 * reach the instance through KRN::gameEngine; without one, they answer false or do nothing.
 */
#include "fight/camera/ViewKeeper.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/camera/CameraScript.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/ArenaEvents.h"
#include "fight/presentation/DrawnFighters.h"
#include "fight/presentation/TagAnimController.h"

#include <algorithm>
#include <cmath>
#include <utility>

static ViewKeeper* Current() { return KRN::gameEngine ? KRN::gameEngine->Get<ViewKeeper>() : nullptr; }

void ViewKeeper::Describe(Fields& f)
{
    SKIPPED(f, m_cuts, m_fighters, m_landing, m_ring, m_ringShare, m_round, m_ladder, m_glide, m_showsWinner, m_face,
            m_drawn, m_hasCut, m_pose, m_camera, m_fieldOfView, m_hidden, m_supers, m_picture);
}

void ViewKeeper::PutBack()
{
    m_pose.PutBack();
    // Taking the list out leaves m_hidden empty, so a further call, such as the one from
    // OnDeactivated, finds nothing to enable.
    for (const Ref<MeshRenderer>& mesh : std::exchange(m_hidden, {}))
        if (mesh) mesh->SetEnabled(true);
    // m_camera is null if Move gave up early or all has been put back, so an old m_fieldOfView
    // can't overwrite a newer one.
    if (Camera* camera = m_camera.Get()) camera->fieldOfView = m_fieldOfView;
    m_camera = nullptr;
}

void ViewKeeper::OnActivated()
{
    m_picture = ForPicture(
        PictureStage::CAMERA, [this] { Move(); },
        [this] {
            PutBack();
            m_face.CountDown(Time::Delta());
        });
    // Players count from 1, fighters from 0: player 2 is fighter 1.
    m_supers = ArenaEvents::OnSuperEvent.Connect(
        [this](int player, const std::string&) { m_face.Begin(static_cast<size_t>(player - 1)); });
}

void ViewKeeper::OnDeactivated()
{
    // If this comes between Move and the second callback, the camera would otherwise stay moved
    // and the opponent hidden.
    PutBack();
    m_picture = {};
    m_supers.Disconnect();
}

// Move sets m_showsWinner only near its end, so this holds until a picture with the winner has
// been worked out.
bool ViewKeeper::IsWinnerNew() const { return KRN::GetWinner() && !m_showsWinner; }

bool ViewKeeper::IsCutting()
{
    const Camera* camera = Camera::Main();
    return Current() && camera && (Current()->IsWinnerNew() || Current()->m_cuts.IsCutComing(camera->Object()));
}

bool ViewKeeper::HasCut() { return Current() && Current()->m_hasCut; }
bool ViewKeeper::ShowsFace() { return Current() && Current()->m_face.IsOn(); }

bool ViewKeeper::ShowsFaceOf(int playerNum)
{
    return ShowsFace() && Current()->m_face.Fighter() == static_cast<size_t>(playerNum - 1);
}

void ViewKeeper::ShakeForFall(const ControlsScript& fighter, float dent)
{
    if (fighter.myInfo && Current()) Current()->m_landing.Begin(dent, fighter.myInfo->physics.weight);
}

void ViewKeeper::CloseInForBlow(const ControlsScript& striker)
{
    if (Current() && !Current()->IsMove()) Current()->m_ring.CloseInForBlow(striker);
}

void ViewKeeper::ComeCloser(Camera& camera, const FightersInPicture::Fighters& fighters, bool hasCut)
{
    constexpr float secondsToCome = 0.7f;
    const CameraScript* script = KRN::cameraScript.Get();
    const bool isFree = DeterminismMode::FightIsLive() && script && script->FollowsBoth();
    // Without a cut, the share needs 0.7 seconds from 0 to 1: a picture of 0.07 seconds adds 0.1.
    // With a cut, the step is a whole 1, so the share lands on 0 or 1 at once.
    const float step = (isFree ? 1.0f : -1.0f) * (hasCut ? 1.0f : Time::Delta() / secondsToCome);
    // Read before the step. At a share of 0, the last call returned before Follow, so what m_ring
    // still aims at is out of date and it has to begin afresh.
    const bool isNew = m_ringShare == 0.0f;
    m_ringShare = std::clamp(m_ringShare + step, 0.0f, 1.0f);
    if (m_ringShare == 0.0f) return;
    // a partner who comes in is more important than the team mate who leaves
    const FightersInPicture::Fighters shown{&TagAnimController::PartnerOf(*fighters[0]),
                                            &TagAnimController::PartnerOf(*fighters[1])};
    m_ring.Follow(shown, Screen::Aspect(), isNew || (hasCut && isFree), Time::Delta());
    SceneObject& object = camera.Object();
    // Only the drawn share is eased; m_ringShare itself grows evenly. At 0.25 this gives about
    // 0.16, so a field of view of 50 degrees becomes 47.8 on its way to 36.
    const float share = glm::smoothstep(0.0f, 1.0f, m_ringShare);
    camera.fieldOfView = std::lerp(camera.fieldOfView, RingView::fieldOfView, share);
    object.SetPosition(glm::mix(object.Position(), m_ring.Place(), share));
    object.SetRotation(glm::slerp(object.Rotation(), m_ring.Facing(), share));
}

void ViewKeeper::Move()
{
    // Counted before the early returns, so the time since a landing also passes in pictures that
    // leave out the rest.
    m_landing.CountTime(Time::Delta());
    Camera* camera = Camera::Main();
    const FightersInPicture::Fighters fighters{KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get()};
    if (!camera || !fighters[0] || !fighters[1] || !fighters[0]->character || !fighters[1]->character) return;
    // Has to come before the first change to the camera, since this is the pose that PutBack
    // returns to.
    m_pose.Remember(camera->Object());
    m_camera = *camera;
    m_fieldOfView = camera->fieldOfView;
    const FightCuts::Since since = m_cuts.RecordView(camera->Object(), m_drawn, Time::Delta());
    // The last picture is shown once more. m_drawn and m_ringShare stay as they are, so the next
    // picture goes on from there.
    if (since == FightCuts::Since::ON_WAY) {
        m_drawn.ShowAgain(*camera);
        m_pose.Settle();
        return;
    }
    camera->Object().SetPosition(m_cuts.Place());
    const bool hasFightCut = since == FightCuts::Since::CUT;
    // IsMove() still speaks of the last picture here, because ComeCloser changes m_ringShare
    // further down. The later calls see the new share.
    m_fighters.UpdateFighters(fighters, IsMove(), hasFightCut);
    const auto showsBoth = [&](const Mat4& view, float angle) { return m_fighters.AreShown(view, angle); };
    // From here on, the answer of ResistCut, not the fight's own cut, tells the helpers whether to
    // jump.
    const bool hasCut = m_landing.ResistCut(*camera, showsBoth, hasFightCut);
    ComeCloser(*camera, fighters, hasCut);
    // With no winner and no live fight, neither branch runs, and the camera stays where ComeCloser
    // has left it.
    if (const ControlsScript* winner = KRN::GetWinner()) {
        m_fighters.KeepFistsInPicture(*camera, *winner, hasCut);
    } else if (DeterminismMode::FightIsLive()) {
        // a fight on a ladder is seen from below, with the prize above both
        m_round.MoveToBestSide(*camera, m_fighters, m_drawn, !IsMove() || DrawnFighters::KicksFromLadder(), hasCut);
        m_fighters.KeepInPicture(*camera, m_landing, IsMove(), hasCut);
        m_ladder.ComeCloser(*camera, fighters, hasCut, Time::Delta());
    }
    constexpr float aftermath = 1.1f; // seconds after a landing in which a cut away from it would come too soon
    const bool showsWinner = KRN::GetWinner() != nullptr;
    // The exchange hands back the value of the last picture, so the two differ only in the picture
    // where a winner appears or is gone again.
    if (std::exchange(m_showsWinner, showsWinner) == showsWinner)
        m_glide.GlideTowards(*camera, m_drawn, !camera->Object().Parent() && m_landing.SecondsSince() < aftermath);
    else
        m_glide.ShowAtOnce(*camera); // the loser is gone from one picture to the next, which only a cut can hide
    if (!showsWinner) m_fighters.KeepHeads(*camera);
    // Comes after all other moves because it replaces their place, direction and field of view.
    // m_drawn then records the face as the last picture.
    ShowFace(*camera, fighters);
    m_pose.Settle();
    const CameraShot before = std::exchange(m_drawn, CameraShot::Of(*camera));
    constexpr float farthest = 1.0f, widest = 14.0f; // metres and degrees
    // The cosine of 14 degrees is about 0.970. A turn of 20 degrees gives 0.940 and counts as a
    // cut, one of 10 degrees gives 0.985 and doesn't, unless the camera has also gone more than a
    // metre.
    m_hasCut = glm::distance(before.place, m_drawn.place) > farthest ||
               glm::dot(before.ahead, m_drawn.ahead) < std::cos(Radians(widest));
}

ViewKeeper::AsDrawn::AsDrawn()
{
    Camera* camera = Camera::Main();
    if (!Current() || !camera) return;
    // after a cut, the last picture says nothing about the next one
    const CameraShot& drawn = Current()->m_drawn;
    // The drawn pose is local, so it fits only under the same parent. Returning here leaves the
    // member m_fieldOfView at 0.
    if (drawn.fieldOfView == 0.0f || drawn.parent.Get() != camera->Object().Parent()) return;
    m_pose.Remember(camera->Object());
    camera->Object().SetLocalPose(drawn.pose);
    m_pose.Settle();
    m_fieldOfView = std::exchange(camera->fieldOfView, drawn.fieldOfView);
}

ViewKeeper::AsDrawn::~AsDrawn()
{
    m_pose.PutBack();
    // Zero means that the constructor changed nothing; there may not even have been a main camera
    // then.
    if (m_fieldOfView > 0.0f) Camera::Main()->fieldOfView = m_fieldOfView;
}

void ViewKeeper::ShowFace(Camera& camera, const FightersInPicture::Fighters& fighters)
{
    if (!m_face.IsOn()) return;
    const size_t other = 1 - m_face.Fighter();
    std::array<ShownBody, 2> shown = m_fighters.ShownBodies();
    // The opponent's meshes are switched off below, so their body mustn't count as being in the
    // way.
    shown[other].volume.clear();
    SceneObject& object = camera.Object();
    const auto view = m_face.CurrentView(shown, object.Position(), Time::Delta());
    // Nothing is hidden yet at this point: without a view of the face, the picture keeps both
    // fighters.
    if (!view) return;
    object.SetPosition(view->place);
    LookAlong(object, view->ahead, {0.0f, 1.0f, 0.0f});
    camera.fieldOfView = FaceShot::fieldOfView;
    for (MeshRenderer* mesh : fighters[other]->character->GetAllInChildren<MeshRenderer>()) {
        // PutBack enables every mesh in m_hidden, so one that was off already must stay out of the
        // list, or it would appear after this picture.
        if (!mesh->IsEnabled()) continue;
        mesh->SetEnabled(false);
        m_hidden.emplace_back(*mesh);
    }
}
