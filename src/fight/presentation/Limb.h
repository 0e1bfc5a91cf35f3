// The limbs and joints with which a drawn figure is bent.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <array>
#include <string>

class SceneObject;

/// An arm or a leg.
struct Limb
{
    Ref<SceneObject> upper, lower, end; // the joints at shoulder, elbow and hand, or at hip, knee and foot

    Limb() = default;
    /// `hand` is the name of a hand or foot, such as "HandL" or "FootR".
    Limb(const SceneObject& figure, const std::string& hand);
    /// Whether the figure has this limb.
    explicit operator bool() const { return upper && lower && end; }
    /// Metres from the shoulder over the elbow to the hand, or from the hip over the knee to the foot.
    float Length() const { return LengthTo(*end); }
    /// The part of the way from the shoulder or hip to this place that is beyond the limb's reach.
    Vec3 Missing(Vec3 place) const { return Missing(place, *end); }
    /// The part of the way to this place that is beyond the limb's reach if the joint `tip` must get there, such as the
    /// elbow, instead of the limb's end.
    Vec3 Missing(Vec3 place, const SceneObject& tip) const;
    /// On its way to `goal`, the limb's end is about to pass `point`. If this is so near to the shoulder that the arm
    /// would fold up, returns a place farther out.
    Vec3 RoundShoulder(Vec3 point, Vec3 goal) const;
    /// Whether the place is in front of the chest, from 0 to 1. It isn't if the arm would have to point past the
    /// fighter's own head, as that of a fighter who is bent double and reaches forwards.
    float IsInFront(Vec3 place) const;
    /// Bends the limb so that its end comes to this place, or as near as possible.
    void Reach(Vec3 place) const;

private:
    float LengthTo(const SceneObject& tip) const;
};

/// Directions relative to the joint of a hand: along the hand, out of its palm, and to its thumb.
struct HandAxes
{
    Vec3 along, palm, thumb{0.0f, 0.0f, 1.0f};
    explicit HandAxes(const SceneObject& hand);
    /// The place of the palm's skin relative to the hand. `fingers` is their first joint.
    Vec3 MiddleOfPalm(const SceneObject& fingers) const;
};

/// The rotation of a hand that points along this direction, and out of whose palm the other one points.
Quat Facing(const SceneObject& hand, Vec3 along, Vec3 palm);

struct BodyJoints
{
    Ref<SceneObject> figure, hips, chest, neck, head;
    std::array<Limb, 2> arms, legs; // the left one comes first

    BodyJoints() = default;
    explicit BodyJoints(SceneObject& figure);
    /// Whether the figure has a whole trunk.
    explicit operator bool() const { return hips && chest && neck && head; }
};

/// Turns the joint, and everything that hangs on it, about an axis in the world.
void TurnAbout(SceneObject& joint, Vec3 axis, float angle);
