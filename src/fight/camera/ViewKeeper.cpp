#include "fight/camera/ViewKeeper.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/camera/CameraScript.h"
#include "fight/camera/ClearView.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/ArenaEvents.h"
#include "fight/presentation/Limb.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/WeaponScript.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

void ViewKeeper::Describe(Fields& f)
{
    SKIPPED(f, m_camera, m_fieldOfView, m_drawn, m_isOnWay, m_framesOnWay, m_ring, m_ringShare, m_bodies, m_headHeights,
            m_rising, m_turn, m_turnSpeed, m_turnWanted, m_secondsToLook, m_offset, m_speed, m_near, m_nearSpeed,
            m_aside, m_asideSpeed, m_place, m_ahead, m_jolt, m_joltSeconds, m_view, m_viewAngle, m_stays, m_next,
            m_from, m_glide, m_face, m_hidden, m_hasCut, m_supers, m_pose, m_picture);
}

void ViewKeeper::PutBack()
{
    m_pose.PutBack();
    for (const Ref<MeshRenderer>& mesh : std::exchange(m_hidden, {}))
        if (mesh) mesh->SetEnabled(true);
    if (Camera* camera = m_camera.Get()) camera->fieldOfView = m_fieldOfView;
    m_camera = nullptr;
}

void ViewKeeper::OnActivated()
{
    m_picture = ForPicture(PictureStage::CAMERA, [this] { Move(); }, [this] { PutBack(); });
    m_supers = ArenaEvents::OnSuperEvent.Connect(
        [this](int player, const std::string&) { m_face.Begin(static_cast<size_t>(player - 1)); });
}

void ViewKeeper::OnDeactivated()
{
    PutBack();
    m_picture = {};
    m_supers.Disconnect();
}

/// Where the camera is drawn before it is moved otherwise. The fight pushes it half a metre ahead with each blow of a
/// move. Much less is seen of that, or a body that lands would leave the picture.
static Vec3 PlaceOf(const SceneObject& camera)
{
    constexpr float pushShare = 0.25f;
    return camera.Parent() ? camera.Parent()->ToWorld(camera.LocalPosition() * pushShare) : camera.Position();
}

/// Whether the camera has moved farther since it was at this place, or turned wider.
static bool IsBeyond(const SceneObject& camera, Vec3 place, Vec3 ahead, float metres, float degrees)
{
    return glm::distance(PlaceOf(camera), place) > metres ||
           glm::dot(camera.Forward(), ahead) < std::cos(Radians(degrees));
}

bool ViewKeeper::IsCutting()
{
    constexpr float farthest = 2.0f, widest = 20.0f; // the camera glides to nearer views
    const ViewKeeper* view = KRN::gameEngine ? KRN::gameEngine->Get<ViewKeeper>() : nullptr;
    const Camera* camera = Camera::Main();
    return view && camera && IsBeyond(camera->Object(), view->m_place, view->m_ahead, farthest, widest);
}

static const ViewKeeper* Current() { return KRN::gameEngine ? KRN::gameEngine->Get<ViewKeeper>() : nullptr; }

bool ViewKeeper::HasCut() { return Current() && Current()->m_hasCut; }
bool ViewKeeper::ShowsFace() { return Current() && Current()->m_face.IsOn(); }

/// Whether the fight's camera shows another view than in the last frame.
bool ViewKeeper::HasLeapt(const Camera& camera)
{
    constexpr float farthest = 0.8f, widest = 12.0f; // what a camera moves at most in one frame without a cut
    const bool hasCut = IsBeyond(camera.Object(), m_place, m_ahead, farthest, widest);
    m_place = PlaceOf(camera.Object());
    m_ahead = camera.Object().Forward();
    return hasCut;
}

void ViewKeeper::FeelFall(const ControlsScript& fighter, float dent)
{
    // share: how many metres the picture moves if the mat is dented by a metre; average: weight of an average wrestler
    constexpr float share = 0.83f, average = 190.0f;
    ViewKeeper* view = KRN::gameEngine ? KRN::gameEngine->Get<ViewKeeper>() : nullptr;
    if (!fighter.myInfo || !view) return;
    const float weight = fighter.myInfo->physics.weight / average;
    view->m_jolt = share * dent * weight * weight;
    view->m_joltSeconds = 0.0f;
}

void ViewKeeper::FeelBlow(const ControlsScript& striker)
{
    ViewKeeper* view = KRN::gameEngine ? KRN::gameEngine->Get<ViewKeeper>() : nullptr;
    if (view && view->m_ringShare > 0.0f) view->m_ring.FeelBlow(striker);
}

float ViewKeeper::JoltNow() const
{
    // seconds in which a jolt fades, and its swinging in radians a second
    constexpr float fadeSeconds = 0.1f, swing = 40.0f;
    return m_jolt * std::exp(-m_joltSeconds / fadeSeconds) * std::cos(m_joltSeconds * swing);
}

void ViewKeeper::ComeCloser(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut)
{
    constexpr float secondsToCome = 0.7f;
    const CameraScript* script = KRN::cameraScript.Get();
    const bool isFree = DeterminismMode::FightIsLive() && script && script->FollowsBoth();
    const float step = (isFree ? 1.0f : -1.0f) * (hasCut ? 1.0f : Time::Delta() / secondsToCome);
    const bool isNew = m_ringShare == 0.0f;
    m_ringShare = std::clamp(m_ringShare + step, 0.0f, 1.0f);
    if (m_ringShare == 0.0f) return;
    m_ring.Follow(fighters, Screen::Aspect(), isNew || (hasCut && isFree), Time::Delta());
    SceneObject& object = camera.Object();
    const float share = glm::smoothstep(0.0f, 1.0f, m_ringShare);
    camera.fieldOfView = std::lerp(camera.fieldOfView, RingView::fieldOfView, share);
    object.SetPosition(glm::mix(object.Position(), m_ring.Place(), share));
    object.SetRotation(glm::slerp(object.Rotation(), m_ring.Facing(), share));
}

/// Turns the object's z and y axes to these directions, also if its parent is mirrored.
static void Face(SceneObject& object, Vec3 ahead, Vec3 up)
{
    const Mat4 intoParent = object.Parent() ? glm::inverse(object.Parent()->LocalToWorld()) : Mat4(1.0f);
    object.SetLocalRotation(TurnTowards(Vec3(intoParent * Vec4(ahead, 0.0f)), Vec3(intoParent * Vec4(up, 0.0f))));
}

/// Whether the opponent's move has the camera.
static bool IsThrown(const ControlsScript& fighter)
{
    return fighter.opControlsScript->Name() == KRN::cameraScript->lastOwner;
}

/// The highest place that the picture has to show of a fighter: the end of hair or hat or, for one who climbs a ladder,
/// the prize above it.
static Vec3 HighestOf(const SceneObject& figure)
{
    const SceneObject* hanging = ModifierManager::InRing(eModifierTypes::Ladder_Prize);
    const SceneObject* end = hanging ? hanging->FindDeep("CarriedEnd") : nullptr;
    if (!end) return TopOf(figure);
    constexpr float low = 0.2f, high = 1.2f; // metres from the mat to the lower foot
    const float foot = std::min(figure.FindDeep("FootL")->Position().y, figure.FindDeep("FootR")->Position().y);
    constexpr Vec3 handle(0.0f, 0.25f, 0.0f);
    return glm::mix(TopOf(figure), end->Parent()->Position() + handle, glm::smoothstep(low, high, foot));
}

void ViewKeeper::FollowHeads(const std::array<const ControlsScript*, 2>& fighters, bool hasCut)
{
    // metres a second, since heads often rise more slowly without a leap; and metres from the mat to a lying opponent's
    // hips, and to the ankles of a fighter who stands
    constexpr float newest = 0.5f, slowest = 1.2f, lying = 0.5f, standing = 0.12f;
    for (size_t i = 0; i < fighters.size(); ++i) {
        const auto heightOf = [&](size_t who, const char* joint) {
            return fighters[who]->character->FindDeep(joint)->Position().y;
        };
        const float height = heightOf(i, "Head");
        const float speed = (height - std::exchange(m_headHeights[i], height)) / std::max(Time::Delta(), 0.001f);
        const bool leaps = !hasCut && m_ringShare <= 0.0f && heightOf(1 - i, "Hips") < lying &&
                           std::min(heightOf(i, "FootL"), heightOf(i, "FootR")) > standing;
        m_rising[i] = leaps ? std::lerp(m_rising[i], std::max(speed - slowest, 0.0f), newest) : 0.0f;
    }
}

std::array<SeenFighter, 2> ViewKeeper::Seen(const Mat4& view,
                                            const std::array<const ControlsScript*, 2>& fighters) const
{
    constexpr float ahead = 0.25f; // seconds for which the picture has room above a head that rises
    std::array<SeenFighter, 2> seen;
    for (size_t i = 0; i < fighters.size(); ++i) {
        const SceneObject& figure = *fighters[i]->character;
        const Vec3 soon(0.0f, m_rising[i] * ahead, 0.0f);
        seen[i] = SeenFighter(view, figure.FindDeep("Head")->ToWorld(skullMiddle) + soon, HighestOf(figure) + soon,
                              m_bodies[i].Now(), IsThrown(*fighters[i]));
    }
    return seen;
}

/// Where the hair or hat of a stooping or kneeling fighter ends as soon as the fighter stands; nothing for one who
/// lies.
static std::optional<Vec3> TopWhenRisen(const SceneObject& figure)
{
    constexpr float lying = 0.35f, sole = 0.08f; // metres: height of a lying fighter's hips; from ankle to sole
    const SceneObject &head = *figure.FindDeep("Head"), &hips = *figure.FindDeep("Hips");
    if (hips.Position().y - figure.Position().y < lying) return std::nullopt;
    float height = sole + Limb(figure, "FootL").Length() + glm::distance(head.Position(), TopOf(figure));
    for (const SceneObject* joint = &head; joint != &hips; joint = joint->Parent())
        height += glm::length(joint->LocalPosition());
    return Vec3(head.Position().x, figure.Position().y + height, head.Position().z);
}

bool ViewKeeper::StayAtLanding(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut)
{
    constexpr float secondsToStay = 1.5f; // after the landing, a cut may show one fighter alone again
    SceneObject& object = camera.Object();
    const auto showsAll = [&](const Mat4& view, float fieldOfView) {
        return CanShowAll(Seen(view, fighters), fieldOfView, Screen::Aspect());
    };
    const bool stayed = m_stays;
    if (!object.Parent() || KRN::GetWinner())
        m_stays = false;
    else if (hasCut)
        m_stays = m_joltSeconds < secondsToStay && !showsAll(camera.View(), camera.fieldOfView) &&
                  showsAll(m_view, m_viewAngle);
    if (!m_stays) {
        m_view = camera.View();
        m_viewAngle = camera.fieldOfView;
        return hasCut || stayed;
    }
    const Mat4 pose = glm::inverse(m_view);
    object.SetPosition(pose[3]);
    Face(object, -Vec3(pose[2]), pose[1]);
    camera.fieldOfView = m_viewAngle;
    return false;
}

void ViewKeeper::Move()
{
    m_joltSeconds += Time::Delta();
    Camera* camera = Camera::Main();
    const std::array<const ControlsScript*, 2> fighters{KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get()};
    if (!camera || !fighters[0] || !fighters[1] || !fighters[0]->character || !fighters[1]->character) return;
    SceneObject& object = camera->Object();
    m_pose.Remember(object);
    m_camera = *camera;
    m_fieldOfView = camera->fieldOfView;
    // Metres in a frame. No camera of a move is so fast, but in slow motion, it takes several frames to another view.
    constexpr float sweeping = 0.14f;
    const bool isSweeping = glm::distance(PlaceOf(object), m_place) > sweeping;
    const bool hasLeapt = HasLeapt(*camera), wasOnWay = m_isOnWay;
    object.SetPosition(m_place);
    m_isOnWay = (hasLeapt ? !wasOnWay : isSweeping) && object.Parent() && object.Parent() == m_drawn.parent.Get();
    // Before the bell, the camera goes from one wrestler to the next by way of some other places.
    constexpr int most = 3; // frames
    const bool isIntroduction = !DeterminismMode::FightIsLive() && !KRN::GetWinner() && m_drawn.fieldOfView > 0.0f;
    if (isIntroduction) m_isOnWay = hasLeapt && m_framesOnWay < most;
    m_framesOnWay = m_isOnWay ? m_framesOnWay + 1 : 0;
    if (m_isOnWay) {
        camera->fieldOfView = m_drawn.fieldOfView;
        object.SetPosition(m_drawn.place);
        Face(object, m_drawn.ahead, m_drawn.up);
        m_pose.Settle();
        return;
    }
    for (size_t i = 0; i < fighters.size(); ++i) m_bodies[i].BelongTo(*fighters[i]->character);
    FollowHeads(fighters, hasLeapt || wasOnWay);
    const bool hasCut = StayAtLanding(*camera, fighters, hasLeapt || wasOnWay);
    ComeCloser(*camera, fighters, hasCut);
    if (DeterminismMode::FightIsLive() && !KRN::GetWinner()) {
        GoRound(*camera, fighters, hasCut);
        KeepInPicture(*camera, fighters, hasCut);
    } else if (const ControlsScript* winner = KRN::GetWinner(); winner) {
        KeepCheerInPicture(*camera, *winner, hasCut);
    }
    Glide(*camera);
    ShowFace(*camera, fighters);
    m_pose.Settle();
    const Drawn before = std::exchange(m_drawn, DrawnBy(*camera));
    constexpr float farthest = 1.0f, widest = 14.0f; // metres and degrees
    m_hasCut = glm::distance(before.place, m_drawn.place) > farthest ||
               glm::dot(before.ahead, m_drawn.ahead) < std::cos(Radians(widest));
}

ViewKeeper::Drawn ViewKeeper::DrawnBy(const Camera& camera)
{
    const SceneObject& object = camera.Object();
    const Mat4& seen = object.LocalToWorld();
    const auto hips = [](const ControlsScript& fighter) { return fighter.character->FindDeep("Hips")->Position(); };
    return {.parent = object.Parent(),
            .pose = object.LocalPose(),
            .fieldOfView = camera.fieldOfView,
            .place = object.Position(),
            .ahead = Vec3(seen[2]),
            .up = Vec3(seen[1]),
            .middle = (hips(*KRN::p1ControlsScript) + hips(*KRN::p2ControlsScript)) * 0.5f};
}

void ViewKeeper::Glide(Camera& camera)
{
    struct Leap
    {
        float metres, degrees;
        // A camera that stands still while a fighter lunges hasn't leapt, nor has one that goes along with both.
        Leap(const Drawn& from, const Drawn& to)
            : metres(std::min(glm::distance(from.place, to.place),
                              glm::distance(from.place - from.middle, to.place - to.middle))),
              degrees(Degrees(std::acos(std::min(glm::dot(from.ahead, to.ahead), 1.0f))))
        {}
        bool IsWithin(float way, float turn) const { return metres < way && degrees < turn; }
    };
    // Metres and degrees: what the camera moves at most in a frame without leaping, and from where on it shows so much
    // else that the picture may cut.
    constexpr float steady = 0.2f, steadyTurn = 4.0f, far = 1.4f, farTurn = 14.0f, secondsToGlide = 0.4f;
    const Drawn next = DrawnBy(camera), before = std::exchange(m_next, next);
    if (!Leap(before, next).IsWithin(steady, steadyTurn)) {
        m_from = m_drawn;
        m_glide = Leap(m_drawn, next).IsWithin(far, farTurn) ? 1.0f : 0.0f;
    }
    m_glide = std::max(m_glide - Time::Delta() / secondsToGlide, 0.0f);
    if (m_glide <= 0.0f) return;
    const float share = glm::smoothstep(0.0f, 1.0f, m_glide);
    // the fight may have put both fighters elsewhere
    camera.Object().SetPosition(glm::mix(next.place, m_from.place + next.middle - m_from.middle, share));
    Face(camera.Object(), glm::mix(next.ahead, m_from.ahead, share), glm::mix(next.up, m_from.up, share));
    camera.fieldOfView = std::lerp(next.fieldOfView, m_from.fieldOfView, share);
}

ViewKeeper::AsDrawn::AsDrawn()
{
    const ViewKeeper* view = KRN::gameEngine ? KRN::gameEngine->Get<ViewKeeper>() : nullptr;
    Camera* camera = Camera::Main();
    if (!view || !camera || view->m_drawn.fieldOfView == 0.0f) return;
    // after a cut, the last picture says nothing about the next one
    if (view->m_drawn.parent.Get() != camera->Object().Parent()) return;
    m_pose.Remember(camera->Object());
    camera->Object().SetLocalPose(view->m_drawn.pose);
    m_pose.Settle();
    m_fieldOfView = std::exchange(camera->fieldOfView, view->m_drawn.fieldOfView);
}

ViewKeeper::AsDrawn::~AsDrawn()
{
    m_pose.PutBack();
    if (m_fieldOfView > 0.0f) Camera::Main()->fieldOfView = m_fieldOfView;
}

std::array<ShownBody, 2> ViewKeeper::Shown(const std::array<const ControlsScript*, 2>& fighters) const
{
    std::array<ShownBody, 2> shown;
    for (size_t i = 0; i < fighters.size(); ++i) {
        const SceneObject &figure = *fighters[i]->character, &head = *figure.FindDeep("Head");
        shown[i] = {head.ToWorld(skullMiddle), head.Forward(), figure.FindDeep("Chest")->Position(), m_bodies[i].Now()};
    }
    return shown;
}

void ViewKeeper::ShowFace(Camera& camera, const std::array<const ControlsScript*, 2>& fighters)
{
    if (!m_face.IsOn()) return;
    const size_t other = 1 - m_face.Fighter();
    std::array<ShownBody, 2> shown = Shown(fighters);
    shown[other].volume.clear();
    SceneObject& object = camera.Object();
    const auto view = m_face.Now(shown, object.Position(), Time::Delta());
    if (!view) return;
    object.SetPosition(view->place);
    Face(object, view->ahead, {0.0f, 1.0f, 0.0f});
    camera.fieldOfView = FaceShot::fieldOfView;
    for (MeshRenderer* mesh : fighters[other]->character->GetAllInChildren<MeshRenderer>()) {
        if (!mesh->IsEnabled()) continue;
        mesh->SetEnabled(false);
        m_hidden.emplace_back(*mesh);
    }
}

void ViewKeeper::GoRound(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut)
{
    constexpr float widest = 48.0f; // degrees
    constexpr float pause = 0.1f, secondsToTurn = 0.8f;
    constexpr float least = 0.05f;
    if (m_ringShare > 0.0f && std::abs(m_turn) < least) {
        m_turn = m_turnSpeed = 0.0f;
        return;
    }
    m_secondsToLook = hasCut ? 0.0f : m_secondsToLook - Time::Delta();
    const std::array<ShownBody, 2> shown = Shown(fighters);
    SceneObject& object = camera.Object();
    if (m_ringShare > 0.0f) {
        m_turnWanted = 0.0f;
    } else if (m_secondsToLook <= 0.0f) {
        m_turnWanted = TurnToSee(shown, object.Position(), widest);
        m_secondsToLook = pause;
    }
    if (hasCut) {
        m_turn = m_turnWanted;
        m_turnSpeed = 0.0f;
    }
    m_turn = SmoothDamp(m_turn, m_turnWanted, m_turnSpeed, secondsToTurn, Time::Delta());
    const Quat round = FromEuler({0.0f, m_turn, 0.0f});
    const Vec3 middle = (shown[0].chest + shown[1].chest) * 0.5f;
    const Mat4 facing = object.LocalToWorld();
    object.SetPosition(middle + round * (object.Position() - middle));
    Face(object, round * Vec3(facing[2]), round * Vec3(facing[1]));
}

/// The fighters with room above an attacker who stoops or kneels, since moves end with the attacker on the feet.
/// Where a body lands, there is no such room for a moment, so that the camera can come closer.
std::array<SeenFighter, 2> ViewKeeper::WithRoomToRise(std::array<SeenFighter, 2> seen, const Mat4& view,
                                                      const std::array<const ControlsScript*, 2>& fighters) const
{
    constexpr float stooping = 0.05f, rising = 0.3f; // seconds after the landing between which the room comes back
    const float share = glm::smoothstep(stooping, rising, m_joltSeconds);
    for (size_t i = 0; i < seen.size() && Camera::Main()->Object().Parent(); ++i)
        if (const auto top = TopWhenRisen(*fighters[i]->character); top && !IsThrown(*fighters[i]))
            seen[i].top = glm::mix(seen[i].top, Vec3(view * Vec4(*top, 1.0f)), share);
    return seen;
}

void ViewKeeper::KeepCheerInPicture(Camera& camera, const ControlsScript& winner, bool hasCut)
{
    constexpr float fist = 0.2f, prize = 0.45f; // metres from the wrist to the top of a fist, and of what it holds
    const SceneObject& figure = *winner.character;
    const WeaponScript* held = figure.GetInChildren<WeaponScript>();
    Vec3 top = TopOf(figure);
    for (const char* joint : {"HandL", "HandR"}) {
        const Vec3 hand = figure.FindDeep(joint)->Position() + Vec3(0.0f, held && held->IsShown() ? prize : fist, 0.0f);
        if (hand.y > top.y) top = hand;
    }
    const Vec3 feet = glm::mix(figure.FindDeep("ToeL")->Position(), figure.FindDeep("ToeR")->Position(), 0.5f);
    const Mat4 view = camera.View();
    Vec3 wanted = OffsetToShowHeight(Vec3(view * Vec4(top, 1.0f)), Vec3(view * Vec4(feet, 1.0f)), camera.fieldOfView);
    if (hasCut) {
        m_offset = wanted;
        m_speed = Vec3(0.0f);
    }
    wanted.z = std::max(wanted.z, m_offset.z); // doesn't follow each fist that goes up and down
    constexpr float lag = 0.15f;
    m_offset = SmoothDamp(m_offset, wanted, m_speed, lag, Time::Delta());
    camera.Object().SetPosition(Vec3(glm::inverse(view) * Vec4(m_offset, 1.0f)));
}

/// Moves the camera so that it cuts off neither fighter.
void ViewKeeper::KeepInPicture(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut)
{
    const Mat4 view = camera.View();
    const std::array<SeenFighter, 2> seen = Seen(view, fighters);
    constexpr float impact = 0.7f; // seconds after a landing in which the camera hurries to come closer
    const bool isImpact = m_joltSeconds < impact;
    Vec3 wanted = OffsetToShow(seen, camera.fieldOfView, Screen::Aspect()), near(0.0f);
    if (m_ringShare <= 0.0f && (isImpact || wanted == Vec3(0.0f)))
        near = OffsetToApproach(WithRoomToRise(seen, view, fighters), camera.fieldOfView, Screen::Aspect());
    if (near != Vec3(0.0f)) wanted = Vec3(0.0f);
    if (hasCut) {
        m_offset = wanted;
        m_near = near;
        m_speed = m_nearSpeed = Vec3(0.0f);
    }
    constexpr float haste = 0.2f, secondsToApproach = 0.9f, secondsToRetreat = 0.15f;
    const float pace = isImpact ? haste : 1.0f, approach = secondsToApproach * pace;
    m_near = SmoothDamp(m_near, near, m_nearSpeed, near.z < m_near.z ? approach : secondsToRetreat, Time::Delta());
    constexpr float secondsToLeave = 0.12f, secondsToReturn = 0.8f;
    // The camera takes its time only on the straight way back. It hurries if it has to go to another side.
    const bool isReturning = glm::dot(wanted, m_offset - wanted) >= 0.0f;
    m_offset =
        SmoothDamp(m_offset, wanted, m_speed, isReturning ? secondsToReturn * pace : secondsToLeave, Time::Delta());
    constexpr float secondsToCentre = 0.14f;
    const Vec3 aside =
        m_ringShare > 0.0f ? Vec3(0.0f) : OffsetToCentre(seen, m_offset + m_near, camera.fieldOfView, Screen::Aspect());
    if (hasCut) {
        m_aside = aside;
        m_asideSpeed = Vec3(0.0f);
    }
    m_aside = SmoothDamp(m_aside, aside, m_asideSpeed, secondsToCentre, Time::Delta());
    constexpr float least = 0.001f;
    const Vec3 offset = m_offset + m_near + m_aside - Vec3(0.0f, JoltNow(), 0.0f);
    if (glm::length(offset) < least) return;
    camera.Object().SetPosition(Vec3(glm::inverse(view) * Vec4(offset, 1.0f)));
}
