// Makes a strike land on the opponent's body, whatever the builds of the two: fist, elbow, knee or boot goes to the
// place on the skin that the clip names, and the body moves with it as far as necessary.
#pragma once

#include "engine/base/Math.h"

#include <map>
#include <string>
#include <string_view>

struct ClipBlow;
struct PlayedClip;
class Clip;

/// How far the striker is moved away from the clip's pose. It must change gradually, so the drawing code keeps it from
/// one frame to the next.
struct Lunge
{
    static constexpr std::string_view chair = "Chair"; // the name of this weapon, which can strike instead of a limb
    struct Reach
    {
        Vec3 place{0.0f};
        // how far the limb is drawn at `place` instead of where the clip has it: 0 not at all, 1 completely
        float weight = 0.0f;
        Vec3 tip{0.0f};         // where the limb was last drawn
        Vec3 skin{0.0f};        // the limb's foremost skin there, which touches the opponent
        Vec3 way{0.0f};         // how the limb has moved in the last few frames
        std::string spot;       // the place on the opponent's body at which the blow aims
        float seconds = 0.0f;   // how long the blow is still drawn if its clip ends early, as when it is blocked
        float landed = 0.0f;    // time in the clip of the limb's last blow that has landed
        float pause = 0.0f;     // seconds for which both fighters still stand still after it
        bool isBlocked = false; // whether the guard has stopped this blow, so that the limb bounces back
        float back = 0.0f;      // metres by which it has bounced back
    };
    /// Where a blow has brought the striker, once the limb goes back. The body then goes on from there.
    struct Step
    {
        Vec3 way{0.0f};
        std::map<std::string, float> feet; // the part of the way that the foot on each side has gone, from 0 to 1
    };
    /// Returns the striker's step if it has just ended. It's no longer a part of the lunge then.
    Step TakeStep();

    Vec3 body{0.0f};
    Vec3 speed{0.0f};                   // metres a second by which `body` changes
    bool hasEnded = false;              // the limb goes back, and so the body doesn't follow the opponent any more
    std::string side;                   // side of the foot that steps with the body
    std::map<std::string, float> steps; // how far the foot on each side has gone with the body, from 0 to 1
    float lift = 0.0f;                  // height of that foot above the mat in metres
    std::map<std::string, Reach> limbs; // the limbs that strike, by the names of their joints
    bool IsOver() const { return body == Vec3(0.0f) && limbs.empty(); }
    /// The limb that strikes; null if none does.
    const Reach* Striking() const;
    /// How far the striker's chair has come down on the opponent: 0 not at all, 1 completely.
    float ChairLanded() const;
};

/// The fight's decision on a blow.
struct Ruling
{
    enum class Outcome
    {
        Open,
        Counted,
        Dodged, // the blow goes where the opponent has just been
        None
    };
    bool isBlocked = false; // the opponent blocks, so the blow ends at the guard
    float force = 1.0f;     // how strongly the blow pushes the opponent; 1: like a punch between equal fighters
    float pause = 0.0f;     // seconds for which both fighters stand still when the blow lands
    // Open until the fight has decided; meanwhile the blow is drawn as if it landed, unless the fighters are too far
    // apart
    Outcome outcome = Outcome::Open;
    int hits = 0, counted = 0; // how many hits the striker's move has, and how many of them have counted
    bool isLanding = false;    // the blow lands in this frame
};

/// Finds the frame in which a fighter's blow lands. Everything that is drawn of a blow begins with this frame: the limb
/// has arrived, the struck body gives way, and both fighters stay together for a moment.
class Landing
{
public:
    /// Returns whether a blow has landed since the last frame. Call once a frame with what the striker's clip and the
    /// fight say now.
    bool Follow(const PlayedClip& striker, const Ruling& ruling);

private:
    const Clip* m_clip = nullptr;
    float m_seconds = 0.0f;
    int m_counted = 0;
    bool m_strikes = false; // whether the clip of the last frame strikes the opponent
};

/// Whether a blow with this joint is a kick. Knees count, too.
bool IsKick(std::string_view joint);

/// Whether this blow of a move for two is a kick against the head. The sole stays at the face while both fighters stand
/// still.
bool KicksHead(const ClipBlow& blow, const PlayedClip& striker);

/// Whether the arm or leg with this hand or foot strikes in a moment, or has just struck.
bool IsStriking(const PlayedClip& striker, std::string_view end);

/// Leads the striker's limbs to the opponent's body, shortly before and after each moment at which the clip strikes.
/// `struck` is the opponent's clip, `ruling` what the fight has decided about the blow, `lunge` the striker's way to
/// the opponent so far, and `seconds` the time since the last frame.
void LandBlows(const PlayedClip& striker, const PlayedClip& struck, Ruling ruling, Lunge& lunge, float seconds);
