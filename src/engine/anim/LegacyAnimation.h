// Plays clips by name on the figure below its object, without a state machine: for props, and for figures whose clips
// are moved on by other code.
#pragma once

#include "engine/anim/ClipCourse.h"
#include "engine/anim/Poser.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <map>

/// A clip and how it plays. Its values may be changed; Sample shows the result.
struct LegacyState
{
    std::shared_ptr<Clip> clip;
    // Default: the component's wrap mode counts; if that is Default, too, the clip's own
    WrapMode wrapMode = WrapMode::Default;
    float time = 0.0f; // seconds since the clip's start; doesn't go back to 0 when a looping clip begins again
    float speed = 1.0f;
    float weight = 0.0f;
    bool isPlaying = false;
    float weightPerSecond = 0.0f; // change of `weight` in a second, while the clip fades in or out

    float Length() const { return clip ? clip->Length() : 0.0f; }
    float NormalizedTime() const { return Length() > 0.0f ? time / Length() : 0.0f; }
    void SetNormalizedTime(float normalized) { time = normalized * Length(); }
    void Describe(Fields& f);
};

class LegacyAnimation final : public Component
{
public:
    WrapMode wrapMode = WrapMode::Default;
    // clips from a layout; they are added under their own names when the object is created
    std::vector<std::shared_ptr<Clip>> clips;
    bool playsWhenActivated = false; // plays the first of `clips`

    /// Adds a clip under this name. If another clip has the name, it is replaced.
    LegacyState& AddClip(std::shared_ptr<Clip> clip, std::string name);
    void RemoveClip(std::string_view name); // At rest: nothing calls this yet
    /// Returns the state of the clip with this name; null if there is no such clip. The pointer stays valid until the
    /// clip is removed.
    LegacyState* State(std::string_view name);
    std::map<std::string, LegacyState>& States() { return m_states; }

    /// Plays a clip from its beginning; a clip that already plays continues. False if there is no such clip.
    bool Play(std::string_view name);
    bool CrossFade(std::string_view name, float seconds);
    /// Stops all clips and sets them back to their beginnings; the figure keeps its pose.
    void Stop();
    void Stop(std::string_view name);
    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;
    /// Poses the figure by the current times and weights of the states.
    void Sample();
    /// Moves the clips on by this time. An enabled component does this by itself in each frame; a disabled one only
    /// moves when this function is called.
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
