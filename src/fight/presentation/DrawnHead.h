// A fighter's head in the drawn picture, with everything that it wears. Clips are made with heads of average size;
// here, the head of a lying fighter rests on the mat, the heads of two fighters don't go through each other, and the
// face of a fighter who carries the opponent is seen.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "fight/presentation/BodyVolume.h"

#include <array>
#include <optional>
#include <string_view>
#include <vector>

class SceneObject;
struct PlayedClip;

class DrawnHead
{
public:
    /// Measures the head if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Whether the opponent's hand of that name, or any hand, holds a head or a neck in this clip.
    static bool IsHeldBy(const PlayedClip& opponent, std::string_view hand = {});
    /// Rests the head of a lying fighter on the mat, unless an opponent holds it. Call once a frame, after the clip has
    /// posed the figure.
    void Rest(float floorHeight, bool isHeld, float seconds);
    /// Tips the hat away from the opponent, as far as it stays on the head.
    void TipHat(const Capsules& opponent, float seconds);
    /// Turns the heads of two fighters who are locked with each other, temple beside temple, so that the viewer sees
    /// both faces.
    static void ShowBoth(DrawnHead& one, DrawnHead& other, Vec3 viewer, bool areLocked, float seconds);
    /// Bends the trunk back as far as necks weren't enough for this in the last frame. Call before hands are laid on
    /// what they hold.
    void LeanApart() const;
    /// Bends the trunk of a fighter with the back to the ropes forward until the head is above the top rope, or on this
    /// side of it.
    void StayInRing(bool isFree, float seconds);
    /// Bends both heads aside until they don't touch. Unless they may meet, since two fighters are locked or one
    /// strikes with the head, this begins before, and the trunks lean aside, too.
    static void KeepApart(DrawnHead& one, DrawnHead& other, float seconds, bool mayMeet = false);
    /// Tilts the head until face, hat and hair are out of the opponent's trunk, while both stand or this fighter lies
    /// on the other one.
    void LeaveTrunk(const Capsules& opponent, float floorHeight, float seconds);
    /// Moves a fighter who strikes with the head back until the skull is stopped at the opponent's skin.
    void StopAt(const Capsules& opponent, bool isStriking, float seconds);
    /// Moves the opponent's arms out of the head, except hands that hold it.
    void KeepOut(const PlayedClip& opponent, float seconds);

    /// Turns the face of a fighter who carries the opponent to the viewer.
    void ShowFace(const PlayedClip& opponent, const BodyVolume& carried, Vec3 viewer, float seconds);
    /// Lifts the face of a fighter who `holdsDown` the opponent on the mat, and turns it towards the viewer.
    void LookUp(Vec3 viewer, bool holdsDown, float seconds);

    /// The points of head, hat and hair that stick out farthest.
    std::vector<Vec3> Outline() const;

private:
    std::vector<Vec3> Face() const;
    void TurnOut(Vec3 viewer, Vec3 away, float closeness, float seconds);
    void TurnTo(Vec3 viewer, Vec3 up, float left, float share);
    void Tilt(Vec3 axis, float angle);
    void MoveBy(Vec3 way);
    void TurnHat(Vec3 turn);

    Ref<SceneObject> m_figure, m_chest, m_neck, m_head, m_hat;
    // the points that stick out farthest, relative to the head's joint, and those of a hat that can tip, relative to
    // its own joint
    std::vector<Vec3> m_outline, m_hatOutline;
    float m_resting = 0.0f; // how far the head rests on the mat: 0 not at all, 1 as far as the neck allows
    // how far the face turns to the viewer in a lock: 0 not at all, 1 completely; and metres by which the two heads
    // have parted for this
    float m_turnedOut = 0.0f, m_parted = 0.0f;
    Vec3 m_leant{0.0f};        // metres that the trunk bends back for this
    float m_inRing = 0.0f;     // metres that the ropes keep the shoulders back
    Vec3 m_evaded{0.0f};       // metres that the head has moved away from the opponent's head
    Vec3 m_yielded{0.0f};      // metres that the trunk leans aside for this
    std::optional<Vec3> m_gap; // the way from the opponent's head to this one in the last frame
    // the axis about which the head leaves the opponent's trunk; its length is the angle in radians
    Vec3 m_tilted{0.0f};
    float m_stopped = 0.0f;   // metres by which the opponent's skin keeps the body back during a blow with the head
    Vec3 m_tipped{0.0f};      // the axis about which the hat has tipped; its length is the angle in radians
    float m_shown = 0.0f;     // how far the face turns to the viewer: 0 not at all, 1 as far as the neck allows
    float m_lookingUp = 0.0f; // the same for a fighter who holds the opponent down
    Vec3 m_cleared{0.0f};     // metres that the head has moved out of the opponent whom the fighter carries
    // metres by which the opponent's left and right hand are moved out of the head
    std::array<Vec3, 2> m_aside{Vec3(0.0f), Vec3(0.0f)};
};
