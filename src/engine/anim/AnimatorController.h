// How an animator plays clips: layers of states, and transitions between them that parameters steer. From a .json file:
//
//     {"parameters": [{"name": "Angry", "type": "Bool"}],
//      "layers": [{"states": [{"name": "Idle", "clip": "animations/Idle"},
//                             {"name": "Rage", "clip": "animations/Rage"}],
//                  "transitions": [{"from": "Idle", "to": "Rage", "duration": 0.2, "if": [{"parameter": "Angry"}]}]}]}
//
// Copies share the states and have clips of their own, so that a few states can play any number of clips.
#pragma once

#include "engine/anim/Clip.h"
#include "engine/anim/NameHash.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/Result.h"

NAMED_ENUM(ParameterKind, Float = 1, Int = 3, Bool = 4,
           Trigger = 9 // stays set until a transition has used it
)

struct AnimatorParameter
{
    std::string name;
    ParameterKind kind = ParameterKind::Float;
    float value = 0.0f; // the parameter's first value; 1 and 0 stand for true and false
    void Describe(Fields& f);

    NameHash hash;
};

struct AnimatorState
{
    std::string name;
    std::string clip; // the clip's packaged path; empty if the game sets the clip
    float speed = 1.0f;
    bool isReversed = false;
    bool isMirrored = false;
    // name of a bool parameter that decides, instead of isMirrored, whether the clip is mirrored
    std::string mirrorParameter;
    bool holdsEnd = false; // stops at the clip's end whatever its wrap mode, until the state is played again
    void Describe(Fields& f);

    NameHash hash;
    int mirrorIndex = -1;
};

NAMED_ENUM(ConditionTest, IsSet, IsNotSet, Greater, Less, Equals, NotEqual)

struct AnimatorCondition
{
    std::string parameter;
    ConditionTest test = ConditionTest::IsSet;
    float value = 0.0f;
    void Describe(Fields& f);

    int index = -1;
};

struct AnimatorTransition
{
    std::string from; // state from which the transition leads; empty: any other state
    std::string to;
    std::vector<AnimatorCondition> conditions;
    float exitTime = -1.0f; // earliest time of the transition, in lengths of the clip; below 0: any time
    // how long the transition takes: in lengths of the clip that fades out, or in seconds if isInSeconds is set
    float duration = 0.0f;
    bool isInSeconds = false;
    float offset = 0.0f; // where the next clip begins: 0 is its start, 1 its end
    void Describe(Fields& f);

    int fromIndex = -1;
    int toIndex = -1;
};

struct AnimatorLayer
{
    std::string name;
    float weight = 1.0f;
    std::vector<std::string> joints;   // the layer moves these joints and all below them; empty: the whole figure
    std::vector<AnimatorState> states; // the layer starts in the first state
    std::vector<AnimatorTransition> transitions;
    void Describe(Fields& f);

    int Find(NameHash state) const;
};

struct StateMachine
{
    std::vector<AnimatorParameter> parameters;
    std::vector<AnimatorLayer> layers;
    void Describe(Fields& f);
};

class AnimatorController final : public Asset
{
public:
    /// Makes a controller of these states. Fails if they contain an unknown name.
    static Result<std::shared_ptr<AnimatorController>> Make(StateMachine machine);
    static Result<std::shared_ptr<AnimatorController>> Read(std::string_view json);
    std::shared_ptr<AnimatorController> Copy() const { return std::make_shared<AnimatorController>(*this); }

    const StateMachine& Machine() const { return *m_machine; }
    bool HasStatesOf(const AnimatorController& other) const { return m_machine == other.m_machine; }

    /// Sets the clip of the states with that name in every layer. With null, these states play nothing.
    void SetClip(NameHash state, std::shared_ptr<Clip> clip);
    const std::shared_ptr<Clip>& ClipOf(int layer, int state) const;

private:
    std::shared_ptr<const StateMachine> m_machine;
    std::vector<std::vector<std::shared_ptr<Clip>>> m_clips; // the clip of each state, by layer and then by state
};
