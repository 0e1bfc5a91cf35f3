/*
 * Turns the JSON of a state machine into a controller that animators can play. Read parses it, and
 * Make lets Resolve put indexes and hashes in place of names, then loads the clips. The clips are
 * kept beside the machine in a table by layer and state, so SetClip can exchange them while the
 * machine stays the same. A name that Resolve reports makes the whole controller fail, while a
 * clip that can't be loaded only gives a warning.
 */
#include "engine/anim/AnimatorController.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"

#include <algorithm>

void AnimatorParameter::Describe(Fields& f)
{
    f("name", name);
    f("type", kind);
    f("value", value);
}
// The hash and the mirror index aren't described, because Resolve works them out from the names.
void AnimatorState::Describe(Fields& f)
{
    MEMBERS(f, name, clip, speed);
    f("reversed", isReversed);
    f("mirrored", isMirrored);
    MEMBERS(f, mirrorParameter, holdsEnd);
}
void AnimatorCondition::Describe(Fields& f) { MEMBERS(f, parameter, test, value); }
void AnimatorTransition::Describe(Fields& f)
{
    MEMBERS(f, from, to);
    f("if", conditions);
    MEMBERS(f, exitTime, duration);
    f("inSeconds", isInSeconds);
    MEMBERS(f, offset);
}
void AnimatorLayer::Describe(Fields& f) { MEMBERS(f, name, weight, joints, states, transitions); }
void StateMachine::Describe(Fields& f) { MEMBERS(f, parameters, layers); }

// The result is also the state's place in the controller's table of clips. If two states had the
// same hash, the first would be found.
int AnimatorLayer::Find(NameHash state) const
{
    auto found = std::find_if(states.begin(), states.end(), [&](const auto& other) { return other.hash == state; });
    return found == states.end() ? -1 : static_cast<int>(found - states.begin());
}

/// Replaces names by indexes. Returns the first unknown name; empty if all are known.
static std::string Resolve(StateMachine& machine)
{
    // Without any layer the controller is refused with "there is no layer".
    std::string unknown = machine.layers.empty() ? "layer" : "";
    auto parameter = [&](const std::string& name) {
        for (size_t i = 0; i < machine.parameters.size(); ++i)
            if (machine.parameters[i].name == name) return static_cast<int>(i);
        unknown = name;
        return -1;
    };
    for (AnimatorParameter& known : machine.parameters) known.hash = known.name;
    for (AnimatorLayer& layer : machine.layers) {
        // All states of the layer need their hashes before its transitions are looked at, since
        // Find compares hashes.
        for (AnimatorState& state : layer.states) {
            state.hash = state.name;
            if (!state.mirrorParameter.empty()) state.mirrorIndex = parameter(state.mirrorParameter);
        }
        for (AnimatorTransition& transition : layer.transitions) {
            transition.fromIndex = layer.Find(transition.from);
            transition.toIndex = layer.Find(transition.to);
            // An empty `from` is no mistake: it stands for any state, and the animator tests for
            // it before it uses the index.
            if (transition.fromIndex < 0 && !transition.from.empty()) unknown = transition.from;
            if (transition.toIndex < 0) unknown = transition.to;
            for (AnimatorCondition& condition : transition.conditions) condition.index = parameter(condition.parameter);
        }
        // An animator begins each layer in state 0, so there has to be one.
        if (layer.states.empty()) unknown = "a state for layer " + layer.name;
    }
    return unknown;
}

Result<std::shared_ptr<AnimatorController>> AnimatorController::Make(StateMachine machine)
{
    if (std::string unknown = Resolve(machine); !unknown.empty()) return Failure{"there is no " + unknown};
    auto controller = std::make_shared<AnimatorController>();
    for (const AnimatorLayer& layer : machine.layers) {
        auto& clips = controller->m_clips.emplace_back();
        for (const AnimatorState& state : layer.states) {
            // A state without a clip still gets an entry, or the later clips would move to the
            // wrong states. The animator neither poses the figure nor moves the time on for such a
            // state.
            clips.push_back(state.clip.empty() ? nullptr : Resources::Load<Clip>(state.clip));
            if (!clips.back() && !state.clip.empty()) Log::Warning("no clip " + state.clip + " for " + state.name);
        }
    }
    // Moved only now, because the loop above still reads the layers.
    controller->m_machine = std::make_shared<StateMachine>(std::move(machine));
    return controller;
}

Result<std::shared_ptr<AnimatorController>> AnimatorController::Read(std::string_view json)
{
    Result<StateMachine> machine = ParseRecord<StateMachine>(json);
    if (!machine) return machine.Why();
    return Make(std::move(*machine));
}

void AnimatorController::SetClip(NameHash state, std::shared_ptr<Clip> clip)
{
    // Exchanges the clip in every layer that has the state and passes over the others silently.
    // Animators look their clips up in each step, so all that share this controller show the new
    // one from their next step, at the time they had reached.
    for (size_t i = 0; i < m_clips.size(); ++i)
        if (int place = m_machine->layers[i].Find(state); place >= 0) m_clips[i][static_cast<size_t>(place)] = clip;
}

const std::shared_ptr<Clip>& AnimatorController::ClipOf(int layer, int state) const
{
    // Both indexes must be valid, as nothing is tested here. The pointer may be null, and the
    // reference shows a later SetClip too.
    return m_clips[static_cast<size_t>(layer)][static_cast<size_t>(state)];
}
