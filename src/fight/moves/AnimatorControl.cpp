/*
 * Registers copies of clips as records, plays one of them at a time and follows its progress in
 * seconds on the fixed clock. Play fills a fresh copy of the controller with the old clip in
 * "Default" and the new one in the state for its direction and mirroring, then makes the new
 * record the current one. DoFixedUpdate advances that record and raises the loop or end event when
 * it reaches its length. GetDeltaPosition is meant to be read after that step, since it uses the
 * start time that the step has noted. A handler of an event may call Play itself, so the code
 * after the event checks whether its clip is still current.
 */
#include "fight/moves/AnimatorControl.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/moves/PlayDiagnostics.h"
#include "fight/tables/DeterminismRootMotionTable.h"

#include <algorithm>
#include <cmath>

// Makes an empty default record, so that later code can test `defaultAnimation->clip` without
// testing the record first.
AnimatorControl::AnimatorControl() { defaultAnimation = m_firstRecord = m_records.Make<AnimationData>(); }

std::shared_ptr<AnimatorController> AnimatorControl::Packaged()
{
    return Resources::Load<AnimatorController>("MC_Controller");
}

void AnimatorControl::Describe(Fields& f)
{
    MEMBERS(f, defaultAnimation, animations, debugMode, alwaysPlay, overrideRootMotion, overrideAnimatorUpdate,
            defaultTransitionDuration, defaultWrapMode, animator, controller, currentAnimationData, currentMirror);
    MEMBERS(f, _detRmValid, _detRmSecondsBefore, m_blend, m_hasLooped, m_travelToLoop);
    // `m_firstRecord` stays out of the members, so in a copied figure it differs from the
    // `defaultAnimation` taken over from the original. OnCreated recognizes a copy by this.
    SKIPPED(f, m_records, m_firstRecord);
}

void AnimatorControl::OnCreated()
{
    animator = Get<Animator>();
    if (auto packaged = Packaged()) controller = packaged->Copy();
    // Must come before the loop, which writes wrap modes into the clips: in a copied figure these
    // would still be the original's clips.
    if (defaultAnimation != m_firstRecord) CopyRecords();
    for (Ptr<AnimationData> record : animations) {
        if (record->wrapMode == WrapMode::Default) record->wrapMode = defaultWrapMode;
        if (record->clip) record->clip->wrapMode = record->wrapMode;
    }
}

void AnimatorControl::OnStarted()
{
    // Without a default clip the first registered one takes its place. SetDefaultClip copies it,
    // so the two records don't share a clip.
    if (!defaultAnimation->clip && !animations.empty()) {
        Ptr<AnimationData> first = animations.front();
        SetDefaultClip(first->clip, "State1", first->speed, first->wrapMode);
    }
    // A clip that was played before the start goes on, since the default clip is shown only if
    // there is no current one.
    if (!currentAnimationData) ShowDefaultClip();
}

void AnimatorControl::OnDestroyed()
{
    // From here on Play and ShowDefaultClip return early, because both test the controller.
    controller = nullptr;
    animations.clear();
}

// --- The registered clips

/// Copies a clip for one fighter, since fighters mustn't share wrap modes and events.
static std::shared_ptr<Clip> CopyOf(const std::shared_ptr<Clip>& clip, const std::string& name, WrapMode wrapMode)
{
    if (!clip) return nullptr;
    std::shared_ptr<Clip> copy = clip->Copy(name);
    copy->wrapMode = wrapMode;
    // The copy is a new object, so the table of root motion is told which clip it comes from.
    DeterminismRootMotionTable::NoteClipSource(copy, clip);
    return copy;
}

/// Gives a copied figure its own records of clips: it still refers to those of the original, which needs them itself.
void AnimatorControl::CopyRecords()
{
    auto takeOwn = [&](Ptr<AnimationData>& record) {
        record = m_records.Copy(record);
        if (record->clip) record->clip = CopyOf(record->clip, record->clip->Name(), record->clip->wrapMode);
    };
    takeOwn(defaultAnimation);
    std::for_each(animations.begin(), animations.end(), takeOwn);
    // The current record and the blend still refer to the original's records. With no current
    // record, OnStarted shows the default clip of this figure.
    currentAnimationData = nullptr;
    m_blend.End();
}

void AnimatorControl::SetDefaultClip(const std::shared_ptr<Clip>& clip, std::string name, float speed,
                                     WrapMode wrapMode)
{
    // a new record, since a rewind may need the last one again
    defaultAnimation = m_firstRecord = m_records.Make<AnimationData>();
    // The copy keeps the clip's own name, while the record is found under `name`. What is on
    // screen doesn't change until ShowDefaultClip or Play is called.
    defaultAnimation->clip = CopyOf(clip, clip ? clip->Name() : "", wrapMode);
    defaultAnimation->clipName = std::move(name);
    defaultAnimation->transitionDuration = -1.0f;
    defaultAnimation->wrapMode = wrapMode;
    defaultAnimation->speed = defaultAnimation->originalSpeed = speed;
}

static NameHash NameOf(ClipState state) { return EnumText(state); }

void AnimatorControl::ShowDefaultClip()
{
    if (!defaultAnimation->clip || !controller) return;
    // If a registered record holds the same clip object, the default record gets a copy of its
    // own. Otherwise a new wrap mode for one would change the other, and a search by clip would
    // find the registered record instead.
    bool isRegistered = std::any_of(animations.begin(), animations.end(),
                                    [&](auto record) { return record->clip == defaultAnimation->clip; });
    if (isRegistered)
        defaultAnimation->clip =
            CopyOf(defaultAnimation->clip, defaultAnimation->clip->Name(), defaultAnimation->clip->wrapMode);
    defaultAnimation->state = ClipState::Forwards;
    defaultAnimation->length = defaultAnimation->clip->Length();
    currentAnimationData = defaultAnimation;

    // The clips go into a copy, so `controller` itself stays a template without them for the next
    // call. Unlike Play, this method raises no OnAnimationBegin.
    std::shared_ptr<AnimatorController> clips = controller->Copy();
    clips->SetClip(NameOf(ClipState::Default), defaultAnimation->clip);
    clips->SetClip(NameOf(ClipState::Forwards), defaultAnimation->clip);
    animator->SetController(clips);
    animator->Play(NameOf(ClipState::Forwards));
    if (overrideRootMotion) animator->extractsRootMotion = defaultAnimation->applyRootMotion;
    SetSpeed(defaultAnimation->speed);
}

void AnimatorControl::AddClip(const std::shared_ptr<Clip>& clip, std::string name)
{
    AddClip(clip, std::move(name), 1.0f, defaultWrapMode);
}
void AnimatorControl::AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode)
{
    AddClip(clip, std::move(name), speed, wrapMode, clip ? clip->Length() : 0.0f);
}
void AnimatorControl::AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode,
                              float length)
{
    if (wrapMode == WrapMode::Default) wrapMode = defaultWrapMode;
    Ptr<AnimationData> record = m_records.Make<AnimationData>();
    // Must precede the next line, which moves `name` away.
    record->clip = CopyOf(clip, name, wrapMode);
    record->clipName = std::move(name);
    record->speed = record->originalSpeed = speed;
    record->length = length;
    record->wrapMode = wrapMode;
    // Names aren't checked for duplicates: a second record with the same name is added, but a
    // search by name keeps finding the first.
    animations.push_back(record);
}

// An unknown key gives null, which matches no record in the list, so nothing is removed. The
// default record isn't affected either unless it is in the list.
void AnimatorControl::RemoveClip(Key key) { std::erase(animations, GetAnimationData(key)); }

// Clips are compared by address. The clip passed to AddClip therefore doesn't match its record,
// which holds a copy; only that copy does.
bool AnimatorControl::Key::Means(Ptr<AnimationData> record) const
{
    if (auto* name = std::get_if<std::string_view>(&m_key)) return record->clipName == *name;
    if (auto* clip = std::get_if<const Clip*>(&m_key)) return record->clip.get() == *clip;
    return record == std::get<Ptr<AnimationData>>(m_key);
}

Ptr<AnimationData> AnimatorControl::GetAnimationData(Key key) const
{
    // A record is returned as it is, registered or not. This lets Play accept the default record,
    // which normally isn't in `animations`.
    if (auto* record = std::get_if<Ptr<AnimationData>>(&key.m_key)) return *record;
    auto found = std::find_if(animations.begin(), animations.end(),
                              [&](Ptr<AnimationData> record) { return key.Means(record); });
    if (found != animations.end()) return *found;
    return key.Means(defaultAnimation) ? defaultAnimation : nullptr;
}

// --- Playing

/// Moves the old clip to the state "Default", where it continues from its current position while the new one blends in.
void AnimatorControl::BlendTo(ClipState state, float duration, float normalizedTime, bool lastMirror)
{
    // In "Default" the old clip plays alone and forwards, even if it played backwards or was still being blended in.
    // The smoother hides that jump.
    MotionSmoother* smoother = DeterminismMode::IsResimulating() ? nullptr : Object().GetInParents<MotionSmoother>();
    if (smoother) smoother->BeginCut();
    // The state must change first, because SetCurrentClipPosition plays the record's state.
    // Setting the clip to the position it already has thus restarts it in "Default" at the same
    // point. `currentAnimationData` is still the old clip here, as Play replaces it only later.
    currentAnimationData->state = ClipState::Default;
    animator->SetBool("Mirror", lastMirror);
    SetCurrentClipPosition(GetCurrentClipPosition());
    if (smoother) smoother->EndCut();
    animator->CrossFade(NameOf(state), duration, 0, normalizedTime);
}

void AnimatorControl::Play(Key key, float blendingTime, float normalizedTime, bool mirror)
{
    Ptr<AnimationData> next = GetAnimationData(key);
    // the clip and the controller are missing until the figure has been active
    if (!next || !next->clip || !controller) return;
    Ptr<AnimationData> last = currentAnimationData;
    // Comes after the early return, so a call that plays nothing leaves the mirror flag as it was.
    bool lastMirror = std::exchange(currentMirror, mirror);
    float speed = std::abs(next->originalSpeed);
    float pace = speed > 0.0f ? speed : 1.0f; // a clip with speed 0 blends in as if it had normal speed
    // The sign of the speed only selects the state; the animator itself gets the absolute value.
    // With an original speed of -2, `speed` and `pace` are 2, and a blending time of 0.2 reaches
    // CrossFade as 0.1.
    ClipState state = ClipStateFor(next->originalSpeed < 0.0f, mirror);

    // Resolves -1 in two steps. If the old clip's record has -1 too, or there is no old clip, the
    // default of 0.15 applies unless it has been changed.
    if (blendingTime == -1.0f && last) blendingTime = last->transitionDuration;
    if (blendingTime == -1.0f) blendingTime = defaultTransitionDuration;

    std::shared_ptr<AnimatorController> clips = controller->Copy();
    if (last && last->clip) clips->SetClip(NameOf(ClipState::Default), last->clip);
    clips->SetClip(NameOf(state), next->clip);
    animator->SetController(clips);
    if (blendingTime > 0.0f && last)
        BlendTo(state, blendingTime / pace, normalizedTime, lastMirror);
    else
        animator->Play(NameOf(state), 0, normalizedTime);
    // A step of zero seconds applies the new state at once without moving the clip on.
    animator->Step(0.0f);
    // Must run before `currentAnimationData` is replaced, since it takes the clip to blend out
    // from there.
    DetRootMotionPlayed(blendingTime, speed, lastMirror);

    // These values are set after BlendTo, which writes the position of the old record. When a clip
    // blends into itself, both are the same record, and the old position would otherwise win. For
    // a length of 2 seconds and a start at 0.25, `secondsPlayed` becomes 0.5.
    next->timesPlayed = 0;
    next->normalizedTime = normalizedTime;
    next->speed = next->originalSpeed;
    next->secondsPlayed = next->length * normalizedTime;
    if (overrideRootMotion) animator->extractsRootMotion = next->applyRootMotion;
    SetSpeed(speed);
    if (last) {
        last->timesPlayed = 0;
        last->normalizedSpeed = 1.0f;
        last->speed = last->originalSpeed;
    }
    currentAnimationData = next;
    // Set after BlendTo for the same reason: that has put the old record, possibly this one, into
    // "Default".
    next->state = state;
    // Raised last, so that handlers see the finished state and can play another clip.
    OnAnimationBegin.Raise(next);
}

void AnimatorControl::Play(Key key, bool mirror)
{
    Ptr<AnimationData> record = GetAnimationData(key);
    bool isRecord = std::holds_alternative<Ptr<AnimationData>>(key.m_key);
    // Only a key that is a record brings its own blending time, where -1 leads to the defaults in
    // Play. A name or a clip gives 0, so the change is immediate.
    Play(record, isRecord && record ? record->transitionDuration : 0.0f, 0.0f, mirror);
}

void AnimatorControl::Stop()
{
    // Does nothing without a default clip: a search for a null clip can only find a record that
    // has none, and Play ignores it.
    Play(GetAnimationData(defaultAnimation->clip), defaultTransitionDuration, 0.0f, currentMirror);
}

// The record keeps its speed, from which RestoreSpeed continues. Progress stops as well, since
// AdvanceCurrentClip multiplies by the animator's speed.
void AnimatorControl::Pause() { animator->speed = 0.0f; }

bool AnimatorControl::IsPlaying(Key key, float weight) const
{
    if (IsPlaying(key))
        return currentAnimationData->wrapMode != WrapMode::Once || currentAnimationData->timesPlayed == 0;
    if (!currentAnimationData || !animator->IsInTransition()) return false;
    Ptr<AnimationData> record = GetAnimationData(key);
    if (!record) return false;
    Animator::ClipInfo shown = animator->CurrentClip();
    return shown.clip && shown.clip == record->clip && shown.weight >= weight;
}

void AnimatorControl::SetCurrentClipPosition(float normalizedTime, bool pause)
{
    normalizedTime = std::clamp(normalizedTime, 0.0f, 1.0f);
    currentAnimationData->normalizedTime = normalizedTime;
    currentAnimationData->secondsPlayed = normalizedTime * currentAnimationData->length;
    animator->Play(NameOf(currentAnimationData->state), 0, normalizedTime);
    animator->Step(0.0f);
    // After a jump the start time noted for this step no longer fits, so GetDeltaPosition asks the
    // animator until the next step begins.
    _detRmValid = m_hasLooped = false;
    if (pause) Pause();
}

float AnimatorControl::GetCurrentClipPosition() const
{
    bool hasLength = currentAnimationData && currentAnimationData->length > 0.0f;
    return hasLength ? currentAnimationData->secondsPlayed / currentAnimationData->length : 0.0f;
}

float AnimatorControl::SecondsToClipLengths(float seconds) const
{
    // In a clip of 1.5 seconds, 0.3 seconds become 0.2 lengths. Zero and negative values pass
    // unchanged, so -1 keeps its special meaning for Play.
    const bool isBlend = seconds > 0.0f && currentAnimationData && currentAnimationData->length > 0.0f;
    return isBlend ? seconds / currentAnimationData->length : seconds;
}

std::string AnimatorControl::GetCurrentClipName() const
{
    return currentAnimationData ? currentAnimationData->clipName : "";
}

void AnimatorControl::SetMirror(bool toggle, float blendingTime, bool force)
{
    if (toggle == currentMirror && !force) return;
    // Zero stands for the default time here, not for an immediate change. The clip is then played
    // again from its present position, which also resets its play count and raises
    // OnAnimationBegin.
    if (blendingTime == 0.0f) blendingTime = defaultTransitionDuration;
    Play(currentAnimationData, blendingTime, GetCurrentClipPosition(), toggle);
}

// --- Speed

void AnimatorControl::SetSpeed(float speed) { animator->speed = std::abs(speed); }
void AnimatorControl::RestoreSpeed() { SetSpeed(currentAnimationData->speed); }
void AnimatorControl::Rewind() { SetSpeed(-animator->speed); }

void AnimatorControl::SetSpeed(Key key, float speed)
{
    Ptr<AnimationData> record = GetAnimationData(key);
    if (!record) return;
    record->speed = speed;
    // For an original speed of 2, a speed of 3 gives 1.5. `originalSpeed` stays, and the next Play
    // of this clip returns to it.
    record->normalizedSpeed = speed / record->originalSpeed;
    if (record == currentAnimationData) SetSpeed(speed);
}

void AnimatorControl::SetNormalizedSpeed(Key key, float normalizedSpeed)
{
    Ptr<AnimationData> record = GetAnimationData(key);
    if (!record) return;
    record->normalizedSpeed = normalizedSpeed;
    record->speed = record->originalSpeed * normalizedSpeed;
    if (record == currentAnimationData) SetSpeed(record->speed);
}

void AnimatorControl::SetWrapMode(Key key, WrapMode wrapMode)
{
    Ptr<AnimationData> record = GetAnimationData(key);
    // Both copies of the mode are needed: IsPlaying reads the record's, while the end of a clip is
    // handled by the clip's.
    record->wrapMode = wrapMode;
    record->clip->wrapMode = wrapMode;
}

// --- The fixed step

void AnimatorControl::DoFixedUpdate()
{
    // Must come first, as it notes `secondsPlayed` before the clip advances.
    DetRootMotionStepBegin();
    if (overrideAnimatorUpdate) {
        // Disabled so that drawn frames don't advance the animator in addition to the fixed step.
        animator->SetEnabled(false);
        animator->Step(Time::FixedDelta());
    }
    if (currentAnimationData && currentAnimationData->clip) AdvanceCurrentClip();
}

void AnimatorControl::AdvanceCurrentClip()
{
    AnimationData& data = *currentAnimationData;
    // Because the sum is capped at the length itself, the exact comparison below is reliable.
    data.secondsPlayed = std::min(data.secondsPlayed + Time::FixedDelta() * animator->speed, data.length);
    data.normalizedTime = GetCurrentClipPosition();
    if (data.secondsPlayed != data.length) return;
    if (data.clip->IsLooping())
        EndOfLoop();
    else if (data.timesPlayed == 0)
        EndOfClip();
}

/// Whether the clip that has ended is still the current one. False if a handler of the end event has played another
/// clip, or the same one again.
static bool IsStillAtItsEnd(Ptr<AnimationData> ended, Ptr<AnimationData> current)
{
    return ended == current && ended->secondsPlayed == ended->length;
}

void AnimatorControl::EndOfLoop()
{
    Ptr<AnimationData> ended = currentAnimationData;
    OnAnimationLoop.Raise(ended);
    if (!IsStillAtItsEnd(ended, currentAnimationData)) return;
    ++ended->timesPlayed;
    if (ended->clip->wrapMode == WrapMode::PingPong) SetSpeed(ended, -ended->speed);
    // Read before the jump to the start, which would discard the motion of the last step.
    m_travelToLoop = GetDeltaPosition();
    SetCurrentClipPosition(0.0f);
    // Set after SetCurrentClipPosition, which clears the flag. Any excess time is dropped: a clip
    // of 1 second at 0.99 that advances by 0.02 restarts at 0, not at 0.01.
    m_hasLooped = true;
}

void AnimatorControl::EndOfClip()
{
    Ptr<AnimationData> ended = currentAnimationData;
    OnAnimationEnd.Raise(ended);
    if (!IsStillAtItsEnd(ended, currentAnimationData)) return;
    ended->timesPlayed = 1;
    if (!alwaysPlay)
        Pause(); // keeps showing the last frame
    else if (ended->clip->wrapMode == WrapMode::Once)
        Play(defaultAnimation, defaultAnimation->transitionDuration, 0.0f, currentMirror);
}

Vec2 AnimatorControl::GetDeltaPosition()
{
    // In the step of a restart the stored travel counts, since the position has been reset.
    // Otherwise the table is asked first, and the animator if the table has no value.
    if (m_hasLooped) return m_travelToLoop;
    Vec2 delta{0.0f};
    Ptr<AnimationData> readable = _detRmValid ? currentAnimationData : nullptr;
    bool isTabled =
        DeterminismRootMotionTable::TryDelta(this, animator.Get(), controller, readable, _detRmSecondsBefore, delta);
    return isTabled ? delta : Vec2(animator->DeltaPosition());
}

// --- For the tables of motion

void AnimatorControl::DetRootMotionPlayed(float blendingTime, float speed, bool previousMirror)
{
    _detRmValid = m_hasLooped = false;
    LogPlay(*this, blendingTime);
    if (!DeterminismRootMotionTable::Enabled) return;
    if (blendingTime <= 0.0f || !currentAnimationData || !currentAnimationData->clip) return m_blend.End();
    // Converts lengths to seconds of the old clip: 0.2 at speed 2 gives 0.1 lengths, which is 0.15
    // seconds for a clip of 1.5 seconds.
    float lengths = blendingTime / (speed > 0.0f ? speed : 1.0f);
    m_blend.Begin(currentAnimationData, previousMirror, lengths * currentAnimationData->clip->Length());
}

void AnimatorControl::DetRootMotionStepBegin()
{
    m_hasLooped = false;
    if (!DeterminismRootMotionTable::Enabled) return;
    _detRmValid = currentAnimationData && currentAnimationData->clip;
    _detRmSecondsBefore = _detRmValid ? currentAnimationData->secondsPlayed : 0.0f;
    // The blend's clock follows the animator's speed, so it stands still during a pause.
    m_blend.Step(Time::FixedDelta() * std::abs(animator->speed));
}
