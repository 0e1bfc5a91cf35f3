// The inputs of both sides in a fight, as changes of each input, and their text file. A replay plays them back.
#pragma once

#include "engine/base/Result.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

class Fields;

/// A button or an axis of one player, such as "P1Button5".
struct InputRef
{
    std::string Name;
    // kind of the input: "HorizontalAxis", "VerticalAxis", "Button"; "Action" for a button of the game, such as "@TAP"
    std::string Type;

    bool operator==(const InputRef&) const = default;
};

/// A moment at which a button was pressed or released, or an axis was moved.
struct InputEdge
{
    int Frame = 0; // number of steps since the round began
    int Player = 0;
    int RefIndex = 0; // index of the button or axis in RefsFor(Player)
    bool Button = false;
    float Axis = 0.0f;
    float AxisRaw = 0.0f;

    bool operator==(const InputEdge&) const = default;
    void Describe(Fields& f);
};

/// A decision that was made between two steps, and took effect with the next one. The fight defines the kinds.
struct Decision
{
    int Frame = 0; // number of steps since the round began
    int Player = 0;
    int Kind = 0;
    int A = 0;
    int B = 0;
    int C = 0;

    bool operator==(const Decision&) const = default;
    void Describe(Fields& f);
};

class InputRecording
{
public:
    static constexpr std::string_view Magic = "detinput v1";

    float FixedDeltaTime = 0.02f;
    int RoundBeganAt = -1; // the step of the recorded run in which the round began
    int EndedAt = -1; // number of steps from RoundBeganAt to the last one; -1 in older recordings, which don't tell it

    /// Returns the buttons and axes of player 1 or 2.
    const std::vector<InputRef>& RefsFor(int player) const;
    void SetRefs(int player, std::vector<InputRef> refs);
    const std::vector<InputEdge>& Edges() const { return m_edges; }
    void AddEdge(const InputEdge& edge) { m_edges.push_back(edge); }
    const std::vector<Decision>& Decisions() const { return m_decisions; }
    void AddDecision(const Decision& decision) { m_decisions.push_back(decision); }
    /// Returns the step of the latest change or decision; -1 if there is none.
    int LastFrame() const;
    /// Returns the step with which a replay ends. If the recording doesn't tell it, some time is added after the last
    /// change, so that the fight can end without further input.
    int LastStep() const;

    std::string Save() const;
    static Result<InputRecording> Load(std::string_view text);

private:
    std::array<std::vector<InputRef>, 2> m_refs;
    std::vector<InputEdge> m_edges;
    std::vector<Decision> m_decisions;
};
