/*
 * Plays clips by name and mixes those that have weight. While the component is active, every frame
 * runs Step: Advance moves weights and times and gathers events, Sample poses the figure, and then
 * the events fire. Play, CrossFade and Stop just change the states, so their effect shows at the
 * next step or call of Sample.
 */
#include "engine/anim/LegacyAnimation.h"

#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>

void LegacyState::Describe(Fields& f) { MEMBERS(f, clip, wrapMode, time, speed, weight, isPlaying, weightPerSecond); }

void LegacyAnimation::Describe(Fields& f)
{
    MEMBERS(f, wrapMode, clips, playsWhenActivated, m_states, m_skeleton);
    SKIPPED(f, m_poser, m_passedEvents, m_frames);
}

void LegacyAnimation::OnCreated()
{
    for (const std::shared_ptr<Clip>& clip : clips)
        if (clip && !State(clip->Name())) AddClip(clip, clip->Name());
}

void LegacyAnimation::OnActivated()
{
    if (playsWhenActivated && !clips.empty() && clips.front()) Play(clips.front()->Name());
    m_frames = Loop::Animate().Connect([this] { Step(Time::Delta()); });
}
void LegacyAnimation::OnDeactivated() { m_frames.Disconnect(); }

LegacyState& LegacyAnimation::AddClip(std::shared_ptr<Clip> clip, std::string name)
{
    LegacyState& state = m_states[std::move(name)];
    // A state of that name starts afresh, without its old time, weight and speed.
    state = {};
    state.clip = std::move(clip);
    return state;
}

void LegacyAnimation::RemoveClip(std::string_view name) { m_states.erase(std::string(name)); }

LegacyState* LegacyAnimation::State(std::string_view name)
{
    auto found = m_states.find(std::string(name));
    return found == m_states.end() ? nullptr : &found->second;
}

bool LegacyAnimation::Play(std::string_view name) { return CrossFade(name, 0.0f); }

// The weights change at a fixed rate: 0.25 seconds give 4 per second, so a clip at weight 0.5 is
// gone after 0.125 seconds. With 0 seconds or less, the other clips stop at once. False if there
// is no such state; then nothing changes.
bool LegacyAnimation::CrossFade(std::string_view name, float seconds)
{
    LegacyState* played = State(name);
    if (!played) return false;
    float perSecond = seconds > 0.0f ? 1.0f / seconds : 0.0f;
    for (auto& [other, state] : m_states) {
        if (&state == played) continue;
        state.weightPerSecond = -perSecond;
        if (perSecond > 0.0f) continue;
        state.isPlaying = false;
        state.weight = 0.0f;
    }
    // A clip that is playing goes on from its present time and weight, so calling this again
    // doesn't restart it. With negative speed, a clip starts at its end.
    if (!played->isPlaying) {
        played->time = played->speed < 0.0f ? played->Length() : 0.0f;
        played->weight = 0.0f;
    }
    played->isPlaying = true;
    played->weightPerSecond = perSecond;
    if (perSecond == 0.0f) played->weight = 1.0f;
    return true;
}

void LegacyAnimation::Stop()
{
    for (auto& [name, state] : m_states) Stop(name);
}

void LegacyAnimation::Stop(std::string_view name)
{
    LegacyState* state = State(name);
    if (!state) return;
    state->isPlaying = false;
    state->time = state->weight = 0.0f;
}

bool LegacyAnimation::IsPlaying() const
{
    return std::any_of(m_states.begin(), m_states.end(), [](const auto& entry) { return entry.second.isPlaying; });
}
bool LegacyAnimation::IsPlaying(std::string_view name) const
{
    auto found = m_states.find(std::string(name));
    return found != m_states.end() && found->second.isPlaying;
}

// The state's wrap mode comes first, then the component's, then the clip's. The state must have a
// clip, and the course refers to it without owning it.
ClipCourse LegacyAnimation::CourseOf(const LegacyState& state) const
{
    WrapMode mode = state.wrapMode;
    if (mode == WrapMode::Default) mode = wrapMode;
    if (mode == WrapMode::Default) mode = state.clip->wrapMode;
    return {*state.clip, mode};
}

void LegacyAnimation::Advance(float seconds)
{
    for (auto& [name, state] : m_states) {
        // Comes before the check for playing, so that a clip which has ended can still fade out
        // under another one.
        state.weight = std::clamp(state.weight + state.weightPerSecond * seconds, 0.0f, 1.0f);
        if (!state.isPlaying || !state.clip) continue;
        ClipCourse course = CourseOf(state);
        float before = state.NormalizedTime(), after = course.MoveOn(before, seconds * state.speed);
        course.CollectEvents(before, after, m_passedEvents);
        state.SetNormalizedTime(after);
        // A clip that runs backwards is over at 0, any other at 1.
        bool isOver = after >= 1.0f || (after <= 0.0f && state.speed < 0.0f);
        bool stopsAtEnd = !course.IsLooping() && course.Mode() != WrapMode::ClampForever;
        // The sign of the rate matters: a clip that begins to fade in may also have the weight 0
        // and must go on.
        if ((isOver && stopsAtEnd) || (state.weight == 0.0f && state.weightPerSecond < 0.0f)) state.isPlaying = false;
    }
}

void LegacyAnimation::Step(float seconds)
{
    if (!IsPlaying()) return;
    Advance(seconds);
    Sample();
    // Comes last because a handler may destroy the object and this component with it; no member
    // may be used afterwards.
    FirePassedEvents(Object(), m_passedEvents);
}

void LegacyAnimation::Sample()
{
    if (!m_poser.IsBound() || !m_skeleton) { // a figure that was rewound to before its first step has no skeleton
        if (!m_skeleton) m_skeleton = Skeleton::Below(Object());
        m_poser.Bind(Object(), m_skeleton);
    }
    m_poser.Begin();
    float total = 0.0f;
    for (auto& [name, state] : m_states) {
        if (!state.clip || state.weight <= 0.0f) continue;
        total += state.weight;
        // Divides by the sum so far, not by the final one: weights 1, 1 and 2 give the shares 1,
        // 1/2 and 1/2. The first clip's share is 1 whatever its weight, so the weights needn't add
        // up to 1.
        m_poser.BlendIn({*state.clip, CourseOf(state).PlaceAt(state.NormalizedTime())}, state.weight / total);
    }
    m_poser.Write();
}
