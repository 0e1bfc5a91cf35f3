// Keeps two fighters who hold each other in touch, whatever their builds. A clip for two was made for one pair of
// figures; for other pairs, the carried fighter and the gripping hands are moved to where these two bodies are.
#pragma once

#include "engine/anim/Clip.h"
#include "fight/presentation/Limb.h"

#include <array>
#include <vector>

class SceneObject;

/// The hand that leads the opponent by the neck from one hold to the next, and how firmly: 0 not at all.
struct Lead
{
    std::string hand;
    float firmness = 0.0f;
};

struct PlayedClip
{
    SceneObject& figure; // the figure with its joints, posed by the clip
    const Clip& clip;
    float place = 0.0f; // 0 is the clip's beginning, 1 its end
    bool isMirrored = false;
    float hipHeight = 0.0f; // height of the hips while the figure is at rest
    float weight = 1.0f;    // how far the clip is blended in: 0 not at all, 1 completely
    Lead lead = {};
    float heft = 0.5f; // how heavy the fighter is: 0 for the lightest wrestlers, 1 for the heaviest
    // the clip as its file has it, for the fight's copy lacks the impacts; null if they are the same
    const Clip* source = nullptr;
    float risen = 0.0f; // how far a fighter who gets up has come: 0 still lies, 1 stands

    /// The same fighter in another clip.
    PlayedClip In(const Clip& other, float placeThere, float weightThere) const;

    /// All blows and falls of the clip, among other events.
    const ClipEvents& Impacts() const { return *(source ? source : &clip)->Events(); }

    /// The figure's joint or spot that the clip calls by this name: the one on the other side if the clip is mirrored.
    std::string OwnSide(const std::string& spot) const;
    /// Whether this fighter throws, holds or strikes the other one in a clip for two, or suffers it.
    bool IsAttacker() const { return clip.touches && clip.touches->isAttacker; }
    bool IsVictim() const { return clip.touches && !clip.touches->isAttacker; }
    /// Whether the clip shows a dazed fighter whom nobody holds.
    bool IsDazed() const { return !clip.touches && clip.FaceAt(place) == "Dazed"; }
    /// The part of this fighter's weight that the opponent carries, from 0 to 1.
    float CarriedShare() const { return IsVictim() ? 1.0f - clip.OwnSizeAt(place) : 0.0f; }
    /// Whether the hips are as high as those of a figure that stands or stoops. In others, it kneels, sits or lies.
    bool HasHipsUp() const;
};

/// What both fighters play, in the order of the players.
using PlayedPair = std::array<PlayedClip, 2>;

/// How firmly the hand or foot holds the partner at this moment: from 0 (not at all) to 1 (the grip is closed).
float FirmnessOf(const ClipTouches::Grip& grip, const PlayedClip& holder);
/// How firmly this hand or foot holds the opponent in its fighter's clip, which is `own`.
float FirmnessOf(const std::string& hand, const PlayedClip& own);
/// Whether the attacker holds the opponent with any hand or foot.
bool IsHolding(const PlayedClip& attacker);
/// The part of the opponent that the attacker's hold hurts: "Head", "Forearm", "Shin" or "Foot". Empty for a pin, and
/// for somebody who holds nobody.
std::string_view HurtBy(const PlayedClip& attacker);
/// Whether the fighter strikes with the head, from the windup until `after` seconds after the blow.
bool IsButting(const PlayedClip& played, float after);
/// How firmly the opponent holds this limb. `own` is the clip that the limb's fighter plays.
float FirmnessOn(const Limb& limb, const PlayedClip& own, const PlayedClip& opponent);
/// Whether the figure is bent far forwards, as by a blow.
bool IsBentDouble(const SceneObject& figure);
/// Whether the opponent sits, kneels or lies on this figure, or has an arm or a leg across it. With `room`, also if the
/// opponent does so beside it, within so many metres.
bool IsUnder(const SceneObject& figure, const SceneObject& opponent, float room = 0.0f);

/// How far a fighter is moved off the head of the one who carries them. It must change gradually, so the drawing code
/// keeps it from one frame to the next.
struct HeadRoom
{
    Vec3 way{0.0f}, speed{0.0f};
};

/// Bends both poses so that the fighters touch. `seconds` is the time since the last frame.
void KeepInTouch(const PlayedClip& attacker, const PlayedClip& victim, HeadRoom& room, float seconds);

/// The places on the opponent that hands hold. The hands can follow them when one of the bodies is moved.
class HeldPlaces
{
public:
    /// Remembers what the hands of both fighters hold now.
    explicit HeldPlaces(const PlayedPair& fighters);
    void Reach() const;

private:
    struct Hand
    {
        Limb arm;
        Ref<SceneObject> held;
        Vec3 place; // of the wrist, relative to what the hand holds
        float firmness;
    };
    std::vector<Hand> m_hands;
};
