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
    static constexpr size_t BufferedSteps = 2;  // so that a late packet doesn't cause a halt
    static constexpr size_t BufferCapacity = 8; // a device that is that many steps behind catches up at once

    void Take(const LocalMpSnapshot& snapshot);
    /// Replaces the fighter's own step. Player 1 comes first.
    void Step(ControlsScript& fighter);
    uint32_t NewestApplied() const { return m_shown.Sequence; }

    /// Starts the move of a press before the host shows it, if developers have switched that on.
    void Predict(ControlsScript& fighter, Card& card);

private:
    /// A move that the host hasn't shown yet.
    struct Prediction
    {
        uint32_t clip;
        uint32_t hostClip; // the clip that the host showed then
        double begunAt;
    };

    /// What the fighter has been shown doing.
    struct Channel
    {
        uint32_t clip = 0;    // LocalMpSnapshotCodec::HashClipName
        double begunAt = 0.0; // when the clip began
        float time = 0.0f;    // in lengths of the clip
        uint8_t combo = 0;
        float health = 0.0f; // part of the full health
        bool isInSpecial = false;
        unsigned locks = 0;        // LocalMpFighterFlags of the fighter's specials
        std::set<uint8_t> begun{}; // abilities that the host has reported, even if they are over on this device
        std::optional<Prediction> predicted;
        float lead = 0.0f;   // how far a predicted clip is ahead of the host's, in lengths of the clip
        float blend = -1.0f; // seconds of blending into the next clip; -1: the clip's own value
    };

    void Advance();
    static void ShowAbilities(ControlsScript& fighter, Channel& channel, const LocalMpFighterState& state);
    static void Show(ControlsScript& fighter, Channel& channel, const LocalMpFighterState& state);
    static std::string ShowClip(ControlsScript& fighter, Channel& channel, const LocalMpFighterState& state);
    static bool GoesOnByHimself(Channel& channel, const LocalMpFighterState& host, const AnimationData& hostClip,
                                const AnimatorControl& animator);

    std::deque<LocalMpSnapshot> m_waiting;
    bool m_isFlowing = false;
    bool m_isAny = false;
    LocalMpSnapshot m_shown;
    std::array<Channel, 2> m_channels;
    double m_specialAt = -1e9; // when this device's player pressed a special
};
