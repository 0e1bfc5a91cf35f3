// Hands with which two standing fighters hold each other in the drawn picture, and those that hold a limb of an
// opponent who lies or is carried, or pull up the chin. Clips put a hand where it belongs on the figures for which they
// were made. Here, each hand finds the skin of this opponent, lies on it with its palm, points around the limb or neck
// that it holds, and stays there when this moves.
#pragma once

#include "engine/base/Math.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/Limb.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

struct PlayedClip;

class DrawnLock
{
public:
    /// Finds the arms if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Leans both fighters to each other until the elbows of the holding arms are bent.
    void ComeCloser(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body, float seconds);
    /// Lays the hands on what they hold. Call once a frame, after everything that moves trunks and heads.
    void Hold(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body, float seconds);
    /// Moves hands that hold an arm after it, if the opponent has moved it since.
    void Follow(const SceneObject& opponent);
    /// How firmly the hand is laid on the opponent: from 0 (not at all) to 1.
    float FirmnessOf(size_t arm) const { return m_hands[arm].firmness; }
    /// The same for a hand that is closed around a limb or the neck; 0 if it lies under the chin.
    float FirmnessAround(size_t arm) const;
    /// Whether this hand pulls up the chin.
    bool IsUnderChin(size_t arm) const;

private:
    struct Placed
    {
        Vec3 place; // of the joint, such as the wrist
        Quat rotation;
    };
    struct Grip
    {
        std::string spot; // what the hand holds, on the opponent's skin
        float firmness = 0.0f;
        bool isChosen = false; // whether the hand is free in the clip, and has only been drawn to what it holds
        float reach = 1.0f;    // the part of the arm's length by which the hand reaches for it
        bool isInside = false; // whether the hand holds an arm from the inside, next to the opponent's trunk
        bool isOnSpot = false; // whether the palm lies where the clip has it on a limb, and not where it's easiest
        std::optional<Placed> onJoint{}; // the hand, relative to what it holds
        Placed joint{};                  // what it holds
    };
    struct Hand
    {
        Limb arm;
        Ref<SceneObject> fingers;
        std::vector<Grip> grips;
        float firmness = 0.0f;
        Vec3 place{0.0f}; // the wrist as drawn in the last frame, seen from the shoulder
        Quat rotation{1.0f, 0.0f, 0.0f, 0.0f};
        // after a leap, how far the hand is still from where it belongs: metres, their speed, and the turn
        Vec3 behind{0.0f}, speed{0.0f};
        Quat turn{1.0f, 0.0f, 0.0f, 0.0f};

        void NoteDrawn();
    };
    /// A place on the axis of a bone, and the radius of the flesh around it.
    struct Held
    {
        const SceneObject* joint;
        Vec3 middle, axis, nape; // nape: the way from the neck's bone to its back
        Vec3 spot;               // the way from the middle to the spot on the skin
        bool isNeck = false, isChin = false;
        float behind = 0.0f; // radians by which the palm lies behind the bone instead of beside it, seen by the holder
        float steep = 0.0f;  // radians by which the fingers point along the bone instead of around it
        float radius = 0.0f;
        Capsules beyond{}; // the flesh of the next bone, such as the calf beyond a thigh
    };
    struct Gap
    {
        Vec3 way{0.0f}; // metres
        float firmness = 0.0f;
    };
    static std::optional<Held> HeldAt(const SceneObject& opponent, const std::string& spot);
    static Quat TurnOf(const Held& held, Quat before);
    static std::vector<Grip> GripsOf(const Limb& hand, const PlayedClip& own, const PlayedClip& opponent);
    static std::vector<Grip> ChosenBy(const std::string& free, const PlayedClip& holder);
    Gap MissingTo(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body) const;
    Vec3 MissingTo(const Hand& hand, const Grip& grip, const SceneObject& opponent, const Capsules& body) const;
    static float FirmnessIn(const std::vector<Grip>& grips, const Grip& grip);
    static bool HasLeapt(const std::vector<Grip>& grips, const std::vector<Grip>& before, float seconds);
    void Lay(Hand& hand, const std::vector<Grip>& before, const SceneObject& opponent, const Capsules& body,
             float seconds) const;
    static Placed Stay(Grip& grip, const SceneObject& held, const Placed& wanted, float seconds);
    static Placed Under(const Hand& hand, const Held& chin);
    Placed On(const Hand& hand, const Held& held, const Grip& grip, const Capsules& body) const;
    static Placed OnSpot(const Hand& hand, const Held& limb, const Grip& grip);

    Ref<SceneObject> m_figure;
    Vec3 m_closer{0.0f}, m_closing{0.0f}; // metres that the fighters have come closer, and the speed of this
    Vec3 m_more{0.0f};                    // metres that were still missing in the last frame
    std::array<Hand, 2> m_hands;          // the left and the right hand
};
