// A fighter's arms in the drawn picture. Clips are made with bodies of one girth; here, the arms of all fighters stay
// out of both bodies, and fingers close around what a hand holds.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "fight/presentation/SkinSurface.h"
#include "fight/presentation/Swivel.h"

#include <array>

class DrawnLock;
struct Lunge;
struct PlayedClip;

class DrawnArms
{
public:
    /// Finds the arms if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Keeps the arms out of both bodies, and closes the hands around what they hold. Two kinds of hands aren't
    /// moved: those that hold the opponent, whose skin is `skin`, and those that `lunge` leads to the place where a
    /// blow should hit. Arms that the `other` fighter holds only stay out of the trunk. The hands of a fighter who
    /// lies face down on the other one come to the mat. Call once a frame, after everything else has moved the
    /// fighters.
    void Bend(const PlayedClip& own, const PlayedClip& other, const Capsules& body, const Capsules& opponent,
              const SkinSurface& skin, const Lunge& lunge, const DrawnLock& lock, float seconds);

private:
    /// A value that follows another one without jumps.
    template <class T> struct Eased
    {
        T value{0.0f}, speed{0.0f};
        T Follow(T to, float seconds)
        {
            constexpr float lag = 0.05f; // seconds by which `value` lags behind `to`
            return value = SmoothDamp(value, to, speed, lag, seconds);
        }
    };
    struct Arm
    {
        Limb limb;
        Ref<SceneObject> fingers, tips, thumb;
        Eased<Vec3> passed; // metres that the hand has moved to get past the opponent's body
        Eased<Vec3> moved;  // metres that the hand is away from the clip's place
        Eased<Vec3> turned; // the axis about which the palm has turned; its length is the angle in radians
        Swivel swivel{0.03f, 1.5f};
        Eased<float> bentFingers, bentTips, bentThumb; // radians

        void PassBy(const Capsules& opponent, bool mayPass, float seconds);
        Vec3 StepPast(const Capsules& opponent) const;
        Vec3 Palm() const;
        float NearnessTo(const Capsules& opponent) const;
        Vec3 WayOutOf(const Capsules& body, const Capsules& opponent) const;
        Vec3 WayToMat() const;
        Vec3 TurnPalmTo(const SkinPatch& held, const Capsules& opponent, float firmness, float around, float seconds);
        void MoveBy(Vec3 way, float seconds);
        void StayOutOf(const Capsules& opponent) const;
        void EaseWrist(float locked) const;
        void Close(const SkinPatch& held, float firmness, float squeeze, float seconds);
        void LayOnMat(float share) const;
    };
    Ref<SceneObject> m_figure;
    std::array<Arm, 2> m_arms; // the left and the right arm
};
