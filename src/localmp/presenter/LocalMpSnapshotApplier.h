// Used on the joiner's device, in a match that only the host computes: the fighters do what they did on the host a
// moment ago. Nothing that happens here changes the fight.
#pragma once

#include "localmp/protocol/LocalMpSnapshot.h"

#include <array>
#include <deque>
#include <optional>
#include <set>
#include <string>

class AnimationData;
class AnimatorControl;
class Card;
class ControlsScript;

class LocalMpSnapshotApplier
{
public:
    // number of snapshots kept in reserve, so that a late packet doesn't stop the fight
    static constexpr size_t BufferedSteps = 2;
    static constexpr size_t BufferCapacity = 8; // a device that is this number of steps behind catches up at once

    void Take(const LocalMpSnapshot& snapshot);
    /// Shows the next step of the fighter, in place of the fighter's own step. Must be called for player 1 first.
    void Step(ControlsScript& fighter);
    uint32_t NewestApplied() const { return m_shown.Sequence; }

    /// Starts the move that the player has chosen before the host shows it, if developers have switched that on.
    void Predict(ControlsScript& fighter, Card& card);

private:
    /// A move that this device's player has begun, but that the host hasn't shown yet.
    struct Prediction
    {
        uint32_t clip;
        uint32_t hostClip; // the clip that the host showed when the prediction began
        double begunAt;
    };

    /// What this device has last shown of a fighter.
    struct Channel
    {
        uint32_t clip = 0;    // hash of the clip's name (LocalMpSnapshotCodec::HashClipName)
        double begunAt = 0.0; // when the fighter's current clip began, in real seconds since the game's start
        float time = 0.0f;    // position in the clip, as a part of its length
        uint8_t combo = 0;
        float health = 0.0f; // health, as a part of the full health
        bool isInSpecial = false;
        unsigned locks = 0;        // LocalMpFighterFlags that say which of the fighter's specials are locked
        std::set<uint8_t> begun{}; // abilities that the host has reported, even if they are over on this device
        std::optional<Prediction> predicted;
        float lead = 0.0f;   // how far a predicted clip is ahead of the host's, in lengths of the clip
        float blend = -1.0f; // seconds of blending into the next clip; -1: the clip's own value
    };

    void Advance();
    static void ShowAbilities(ControlsScript& fighter, Channel& channel, const LocalMpFighterState& state);
    static void Show(ControlsScript& fighter, Channel& channel, const LocalMpFighterState& state);
    static std::string ShowClip(ControlsScript& fighter, Channel& channel, const LocalMpFighterState& state);
    static bool KeepsPrediction(Channel& channel, const LocalMpFighterState& host, const AnimationData& hostClip,
                                const AnimatorControl& animator);

    std::deque<LocalMpSnapshot> m_waiting;
    bool m_isFlowing = false;
    bool m_isAny = false;
    LocalMpSnapshot m_shown;
    std::array<Channel, 2> m_channels;
    double m_specialAt = -1e9; // when this device's player pressed a special
};
