// How a special begins in the drawn picture: with a hold, a shove or a boot. In the fight, the seized fighter recoils
// as from a blow until the hold's clips begin. Here, the two come to grips as soon as the hands have arrived. Each
// class of wrestlers, and some of the wrestlers, have clips of their own for this, for the moment before a great
// special, and for reversals: those in content/animations/grips.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/Holds.h"

#include <array>
#include <string>
#include <vector>

class ControlsScript;
class MoveInfo;

class DrawnGrip
{
public:
    using Fighters = std::array<const ControlsScript*, 2>;

    /// Draws the beginning of a hold, and returns the clips in which the fighters are drawn. Call once a frame, before
    /// everything that brings the fighters in touch.
    PlayedPair Draw(const PlayedPair& played, const Fighters& fighters, float seconds);

private:
    enum class Part
    {
        Apart,
        Seizing,
        Holding,
        Relishing,
        Reversing
    };
    /// Reads the clips of all grips, so that no later frame waits for them.
    void ReadAhead(const ControlsScript& fighter, size_t index);
    PlayedPair DrawHold(const PlayedPair& played, const Fighters& fighters, float seconds);
    /// Chooses the clips for the beginning of a special. If it begins in the same way as the special before, another
    /// way is drawn.
    void Choose(const std::string& way, size_t seizer);
    /// Until the hands arrive, which they do in the frame in which the fight counts the grip.
    PlayedPair Reach(const PlayedPair& played, const MoveInfo& move, size_t seizer, float seconds);
    PlayedPair Seize(const PlayedPair& played, const MoveInfo& move, size_t seizer, float seconds);
    /// Moves the body of the fighter whom a push has sent away. It comes back while the attacker goes on.
    void SendAway(const PlayedClip& pushed) const;
    /// How far the fighters are on their way from the poses before the grip into the hold, from 0 to 1.
    float SeizedShare() const;
    /// Lets this time pass, and returns the part of the remaining way that the fighters go in it.
    float Approach(float seconds);
    PlayedPair Hold(const PlayedPair& played, const Fighters& fighters, size_t seizer, float seconds);
    /// While it isn't decided yet which special follows, the attacker has an eye for the audience, and the opponent
    /// struggles.
    PlayedPair Relish(const PlayedPair& played, size_t seizer, float seconds);
    /// Draws the leader's own clips for this move, if there are any.
    PlayedPair DrawOwn(const PlayedPair& played, size_t leader, const std::string& way, Part part, float seconds);
    PlayedPair Leave(const PlayedPair& played, float seconds);
    /// Between the struggle and the throw's first grip, one hand of the attacker stays on the opponent's neck.
    void Lead(PlayedPair& drawn, const Fighters& fighters, float seconds);
    void Lay(const PlayedClip& drawn, size_t fighter, float share);
    /// Moves both fighters by this part of the way from their last poses to those of the clips.
    void Lay(const PlayedPair& drawn, float step);
    void KeepPoses();

    std::array<ClipLayer, 2> m_layers;
    std::array<std::vector<std::shared_ptr<Clip>>, 2> m_own; // the grips of each fighter
    std::vector<std::shared_ptr<Clip>> m_others;             // the grips with which a special can begin instead
    std::vector<std::shared_ptr<Clip>> m_answers;            // read ahead for `m_answer`
    bool m_isBeginning = false;                              // whether an attacker reaches out, or has just arrived
    std::string m_way;                                       // the move with which the last special has begun
    size_t m_lastSeizer = 0;                                 // the attacker of that special
    bool m_isOther = false;                                  // whether this special begins in another way
    std::shared_ptr<Clip> m_reaching; // the attacker's clip until the hands arrive; null if the fight's own is drawn
    std::shared_ptr<Clip> m_answer;   // the clip of the seized fighter in that time
    // the clips of attacker and opponent that go on from a push which this special begins with; null if it doesn't
    std::array<std::shared_ptr<Clip>, 2> m_push;
    Part m_part = Part::Apart;
    float m_seized = 0.0f;            // seconds since the hands have arrived
    float m_secondsToSeize = 0.0f;    // after which both fighters are in the hold's pose
    std::array<float, 2> m_leading{}; // how firmly each fighter's leading hand holds the opponent, from 0 to 1
    std::array<float, 2> m_left{};    // share of each fighter's pose in the last grip that is still seen
};
