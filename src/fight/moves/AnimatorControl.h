// Plays a fighter's clips by name on the fixed clock, through the few states of one controller. Sits on the fighter's
// model beside its animator; the move set fills it and drives it.
#pragma once

#include "engine/anim/Animator.h"
#include "fight/moves/ClipBlend.h"

#include <variant>

class AnimatorControl final : public Component
{
public:
    // Raised whenever a fighter begins to play a clip.
    [[clang::no_destroy]] static inline constinit Event<Ptr<AnimationData>> OnAnimationBegin;
    [[clang::no_destroy]] static inline constinit Event<Ptr<AnimationData>> OnAnimationEnd;
    [[clang::no_destroy]] static inline constinit Event<Ptr<AnimationData>> OnAnimationLoop;

    Ptr<AnimationData> defaultAnimation;
    std::vector<Ptr<AnimationData>> animations;
    bool debugMode = false;
    // after a clip that plays once, the default clip follows; false: its last frame stays
    bool alwaysPlay = false;
    // whether each clip's record (`applyRootMotion`) decides if the way that the clip covers is taken out of the pose;
    // false: the animator decides it for all clips
    bool overrideRootMotion = false;
    bool overrideAnimatorUpdate = false; // the fixed steps drive the animator instead of the drawn frames
    float defaultTransitionDuration = 0.15f;
    WrapMode defaultWrapMode = WrapMode::Loop;
    Ref<Animator> animator;
    std::shared_ptr<AnimatorController> controller;
    Ptr<AnimationData> currentAnimationData;
    bool currentMirror = false;

    /// Identifies a registered clip by its name, the clip itself, or its record.
    class Key
    {
    public:
        Key(const char* name) : m_key(std::string_view(name)) {}
        Key(std::string_view name) : m_key(name) {}
        Key(const std::string& name) : m_key(std::string_view(name)) {}
        Key(const std::shared_ptr<Clip>& clip) : m_key(clip.get()) {}
        Key(Ptr<AnimationData> record) : m_key(record) {}

    private:
        friend class AnimatorControl;
        bool Means(Ptr<AnimationData> record) const;
        std::variant<std::string_view, const Clip*, Ptr<AnimationData>> m_key;
    };

    AnimatorControl();
    /// The controller for all fighters; null if it can't be read, and then no fighter moves.
    static std::shared_ptr<AnimatorController> Packaged();

    // The functions up to RemoveAllClips change the set of registered clips. Each record has a copy of its clip.
    void SetDefaultClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode);
    void AddClip(const std::shared_ptr<Clip>& clip, std::string name);
    void AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode);
    void AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode, float length);
    void RemoveClip(Key key);
    /// Removes all clips, before others are added. The current clip continues until it is replaced.
    void RemoveAllClips() { animations.clear(); }
    /// Shows the default clip. Called automatically when the component starts; call it to show the clip earlier.
    void ShowDefaultClip();
    /// Returns the clip's record; null if there is no such clip.
    Ptr<AnimationData> GetAnimationData(Key key) const;

    // The following functions play a clip. Times are in lengths of the clip. A clip that isn't registered has no
    // effect.
    /// Blends into the clip. `blendingTime` is in lengths of the clip that plays until then; -1 stands for that clip's
    /// `transitionDuration`, or, if that is -1 as well, for `defaultTransitionDuration`.
    void Play(Key key, float blendingTime, float normalizedTime, bool mirror);
    /// Plays without blending, unless the clip's record has a blending time.
    void Play(Key key) { Play(key, currentMirror); }
    void Play(Key key, bool mirror);
    // deleted, since the time would be taken for the mirror flag; use CrossFade instead
    void Play(Key key, float blendingTime) = delete;
    /// Continues after a pause.
    void Play() { RestoreSpeed(); }
    void CrossFade(Key key, float blendingTime, float normalizedTime, bool mirror)
    {
        Play(key, blendingTime, normalizedTime, mirror);
    }
    void CrossFade(Key key, float blendingTime) { Play(key, blendingTime, 0.0f, currentMirror); }
    /// Returns to the default clip.
    void Stop();
    void Pause();
    bool IsPlaying(Key key) const { return currentAnimationData && key.Means(currentAnimationData); }
    /// Whether the clip is playing, or is being blended out and still has at least this weight. A clip that plays only
    /// once counts until its end.
    bool IsPlaying(Key key, float weight) const;

    void SetCurrentClipPosition(float normalizedTime, bool pause = false);
    float GetCurrentClipPosition() const;
    /// Converts seconds to lengths of the current clip, for blending out of it.
    float SecondsToClipLengths(float seconds) const;
    std::string GetCurrentClipName() const;
    Ptr<AnimationData> GetCurrentAnimationData() const { return currentAnimationData; }
    // At rest: only tests call this yet
    int GetCurrentClipPlayCount() const { return currentAnimationData->timesPlayed; }
    float GetCurrentClipTime() const { return currentAnimationData->secondsPlayed; }
    float GetCurrentClipLength() const { return currentAnimationData->length; } // At rest: only tests call this yet

    /// Speed of the animator; never negative, since separate states play backwards.
    void SetSpeed(float speed);
    void SetSpeed(Key key, float speed);
    void SetNormalizedSpeed(Key key, float normalizedSpeed);
    void RestoreSpeed();
    void Rewind();
    float GetSpeed() const { return animator->speed; }
    float GetSpeed(Key key) const { return GetAnimationData(key)->speed; }
    // At rest: nothing calls this yet
    float GetNormalizedSpeed(Key key) const { return GetAnimationData(key)->normalizedSpeed; }
    void SetWrapMode(WrapMode wrapMode) { defaultWrapMode = wrapMode; }
    void SetWrapMode(Key key, WrapMode wrapMode); // At rest: only tests call this yet
    void SetMirror(bool toggle, float blendingTime = 0.0f, bool force = false);

    /// Plays the clip on by one fixed step. Called before the step of the fighter's controller.
    void DoFixedUpdate();
    /// How many metres the clip has moved the figure in this step.
    Vec2 GetDeltaPosition();

    // The clip that is being blended out, for the tables of motion.
    Ptr<AnimationData> DetBlendFrom() const { return m_blend.From(); }
    bool DetBlendFromMirror() const { return m_blend.IsFromMirrored(); }
    float DetBlendFromTime() const { return m_blend.Time(); }
    float DetBlendFromTimeBefore() const { return m_blend.TimeBefore(); }
    float DetBlendElapsed() const { return m_blend.Elapsed(); }
    float DetBlendWeight() const { return m_blend.Weight(); }

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void CopyRecords();
    void BlendTo(ClipState state, float duration, float normalizedTime, bool lastMirror);
    void DetRootMotionPlayed(float blendingTime, float speed, bool previousMirror);
    void DetRootMotionStepBegin();
    void AdvanceCurrentClip();
    void EndOfLoop();
    void EndOfClip();

    bool _detRmValid = false; // whether the table of root motion can be read for the current clip in this step
    float _detRmSecondsBefore = 0.0f;
    ClipBlend m_blend;
    // For clips that loop: whether the clip has started again, and how far it had moved the figure before.
    bool m_hasLooped = false; // whether the clip has started again in this step
    Vec2 m_travelToLoop{0.0f};
    Heap m_records;
    // The default clip's record that this component has made itself. If `defaultAnimation` is another one, the figure
    // is a copy that still has the original's records.
    Ptr<AnimationData> m_firstRecord;
};
