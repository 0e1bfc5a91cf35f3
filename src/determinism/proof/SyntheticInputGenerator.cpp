/*
 * Builds a recording by giving each player a list of inputs and then letting one Side per player
 * write edges into it. A Side alternates between an action and a pause until the wanted number of
 * steps is reached. Each Side has its own random numbers, so leaving out one player doesn't change
 * what the other presses.
 */
#include "determinism/proof/SyntheticInputGenerator.h"

#include <algorithm>

namespace {

/// Writes one player's inputs, one action after the other. If random numbers were taken in another order, the same seed
/// would give another recording.
class Side
{
public:
    Side(InputRecording& recording, int player, const SyntheticInputOptions& options)
        : m_recording(recording), m_player(player), m_options(options),
          m_random(options.Seed ^ 0xD1B54A32D192ED03 ^ static_cast<uint64_t>(player) * 0x9E3779B97F4A7C15),
          m_tap(IndexOf(options.TapAction)), m_block(IndexOf(options.BlockAction)),
          m_axis(IndexOf("P" + std::to_string(player) + options.AxisName))
    {}

    void Generate(int frame)
    {
        // Only the start of an action is checked against the limit, so the last one may end after
        // it. Turn can return the frame unchanged; then the pause alone moves the loop on.
        while (frame < m_options.Frames) {
            frame = Turn(frame);
            frame += Between(m_options.MinGap, m_options.MaxGap);
        }
    }

private:
    int Turn(int frame)
    {
        // With weights 6, 2 and 2 the number is 0 to 9: 0 to 5 taps, 6 and 7 block, 8 and 9 move.
        // An action whose input is missing (index -1) falls through to the next one.
        const int choice = m_random.NextInt(m_options.TapWeight + m_options.BlockWeight + m_options.MoveWeight);
        if (choice < m_options.TapWeight && m_tap >= 0) return Hold(m_tap, frame, m_options.TapFrames);
        if (choice < m_options.TapWeight + m_options.BlockWeight && m_block >= 0)
            return Hold(m_block, frame, Between(m_options.BlockMinFrames, m_options.BlockMaxFrames));
        if (m_axis < 0) return frame;

        const int end = frame + Between(m_options.MoveMinFrames, m_options.MoveMaxFrames);
        Move(frame, m_random.Next() & 1 ? 1.0f : -1.0f);
        Move(end, 0.0f);
        return end;
    }
    int Hold(int input, int frame, int frames)
    {
        m_recording.AddEdge({frame, m_player, input, true, 0.0f, 0.0f});
        m_recording.AddEdge({frame + frames, m_player, input, false, 0.0f, 0.0f});
        return frame + frames;
    }
    void Move(int frame, float value) { m_recording.AddEdge({frame, m_player, m_axis, value != 0.0f, value, value}); }
    // Both ends are included: for 12 and 36, NextInt(25) gives 0 to 24. If min equals max, no
    // random number is used up.
    int Between(int min, int max) { return min + m_random.NextInt(max - min + 1); }
    int IndexOf(const std::string& name) const
    {
        const std::vector<InputRef>& refs = m_recording.RefsFor(m_player);
        auto found = std::ranges::find(refs, name, &InputRef::Name);
        return found == refs.end() ? -1 : static_cast<int>(found - refs.begin());
    }

    InputRecording& m_recording;
    int m_player;
    const SyntheticInputOptions& m_options;
    XorShift64 m_random;
    int m_tap;
    int m_block;
    int m_axis;
};

}

SyntheticInputOptions SyntheticInputOptions::Contact(uint64_t seed, int frames)
{
    SyntheticInputOptions options;
    options.Seed = seed;
    options.Frames = frames;
    options.BlockMinFrames = 15;
    options.BlockMaxFrames = 25;
    options.StartFrame = 10;
    options.TapWeight = 8;
    options.MoveWeight = 0;
    return options;
}

uint64_t XorShift64::Next()
{
    // These steps never turn a state other than 0 into 0, and 0 would stay 0 for good; that is why
    // the constructor replaces a seed of 0.
    m_state ^= m_state >> 12;
    m_state ^= m_state << 25;
    m_state ^= m_state >> 27;
    return m_state * Multiplier;
}

int XorShift64::NextInt(int n) { return n < 2 ? 0 : static_cast<int>(Next() % static_cast<uint64_t>(n)); }

InputRecording SyntheticInputGenerator::Generate(const std::vector<InputRef>& p1Refs,
                                                 const std::vector<InputRef>& p2Refs,
                                                 const SyntheticInputOptions& options)
{
    InputRecording recording;
    recording.RoundBeganAt = 0;
    recording.FixedDeltaTime = options.FixedDeltaTime;
    for (int player : {1, 2}) {
        std::vector<InputRef> refs = player == 1 ? p1Refs : p2Refs;
        // Added at the end, so the indices of the controller's own inputs stay as they were.
        refs.push_back({options.TapAction, "Action"});
        refs.push_back({options.BlockAction, "Action"});
        recording.SetRefs(player, std::move(refs));
    }
    if (options.GeneratePlayer1) Side(recording, 1, options).Generate(options.StartFrame);
    if (options.GeneratePlayer2) Side(recording, 2, options).Generate(options.StartFrame + options.Player2Offset);
    return recording;
}
