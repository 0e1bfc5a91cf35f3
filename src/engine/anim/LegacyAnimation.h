// A list of clips that play by name on the figure below its object, without a state machine: props, and figures whose
// times are set by hand.
#pragma once

#include "engine/anim/ClipCourse.h"
#include "engine/anim/Poser.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <map>

/// One clip of the list. Its values may be written; Sample shows them.
struct LegacyState
{
    std::shared_ptr<Clip> clip;
    WrapMode wrapMode = WrapMode::Default; // Default: as the component says, then as the clip does
    float time = 0.0f;                     // seconds, growing with every round of a loop
    float speed = 1.0f;
    float weight = 0.0f;
    bool isPlaying = false;
    float weightPerSecond = 0.0f; // while it fades in or out

    float Length() const { return clip ? clip->Length() : 0.0f; }
    float NormalizedTime() const { return Length() > 0.0f ? time / Length() : 0.0f; }
    void SetNormalizedTime(float normalized) { time = normalized * Length(); }
    void Describe(Fields& f);
};

class LegacyAnimation final : public Component
{
public:
    WrapMode wrapMode = WrapMode::Default;
    std::vector<std::shared_ptr<Clip>> clips; // from a layout: in the list under their names when it wakes up
    bool playsWhenActivated = false;          // the first of these

    /// Replaces the one of that name.
    LegacyState& AddClip(std::shared_ptr<Clip> clip, std::string name);
    void RemoveClip(std::string_view name);
    /// Null when there is none. Stays in place until its clip is removed.
    LegacyState* State(std::string_view name);
    std::map<std::string, LegacyState>& States() { return m_states; }

    /// From its beginning, or on from where it is when it already plays. False when there is no such clip.
    bool Play(std::string_view name);
    bool CrossFade(std::string_view name, float seconds);
    /// Back to their beginnings; the pose stays.
    void Stop();
    void Stop(std::string_view name);
    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;
    /// Poses the figure as the states say now.
    void Sample();
    /// Frames move it by themselves. Disabled, it only moves when this is called.
    void Step(float seconds);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void Advance(float seconds);
    ClipCourse CourseOf(const LegacyState& state) const;

    std::map<std::string, LegacyState> m_states;
    std::shared_ptr<const Skeleton> m_skeleton;
    Poser m_poser;
    std::vector<PassedEvent> m_passedEvents;
    Connection m_frames;
};
