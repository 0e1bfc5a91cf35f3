// Plays a fighter's clips by name through the few states of one controller, on the fixed clock. Sits on the fighter's
// model beside its animator; the move set fills it and drives it.
#pragma once

#include "engine/anim/Animator.h"
#include "fight/moves/ClipBlend.h"

#include <variant>

class AnimatorControl final : public Component
{
public:
    // Shared by all wrappers.
    [[clang::no_destroy]] static inline constinit Event<Ptr<AnimationData>> OnAnimationBegin;
    [[clang::no_destroy]] static inline constinit Event<Ptr<AnimationData>> OnAnimationEnd;
    [[clang::no_destroy]] static inline constinit Event<Ptr<AnimationData>> OnAnimationLoop;

    Ptr<AnimationData> defaultAnimation;
    std::vector<Ptr<AnimationData>> animations;
    bool debugMode = false;
    bool alwaysPlay = false;             // when a clip ends that plays once, the default one follows
    bool overrideRootMotion = false;     // each clip says whether its travel is taken out of the pose
    bool overrideAnimatorUpdate = false; // the animator moves with the fixed steps
    float defaultTransitionDuration = 0.15f;
    WrapMode defaultWrapMode = WrapMode::Loop;
    Ref<Animator> animator;
    std::shared_ptr<AnimatorController> controller;
    Ptr<AnimationData> currentAnimationData;
    bool currentMirror = false;

    /// A registered clip: by its name, the clip itself, or its record.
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
    /// What they all play by; null where it can't be read, and then nobody moves.
    static std::shared_ptr<AnimatorController> Packaged();

    // The registered clips. Each record has a copy of its clip.
    void SetDefaultClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode);
    void AddClip(const std::shared_ptr<Clip>& clip, std::string name);
    void AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode);
    void AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode, float length);
    void RemoveClip(Key key);
    /// For another set of them; what plays goes on until it is replaced.
    void RemoveAllClips() { animations.clear(); }
    /// The component does that by itself when it starts. Whoever can't wait so long calls it.
    void ShowDefaultClip();
    /// Absent when there is none.
    Ptr<AnimationData> GetAnimationData(Key key) const;

    // Times are in lengths of the clip. A clip that isn't registered plays nothing.
    /// A blending time of -1 means the usual one.
    void Play(Key key, float blendingTime, float normalizedTime, bool mirror);
    /// At once, or as its record says where one is given.
    void Play(Key key) { Play(key, currentMirror); }
    void Play(Key key, bool mirror);
    void Play(Key key, float blendingTime) = delete; // would pass for the mirror flag: CrossFade takes one
    /// Goes on after a pause.
    void Play() { RestoreSpeed(); }
    void CrossFade(Key key, float blendingTime, float normalizedTime, bool mirror)
    {
        Play(key, blendingTime, normalizedTime, mirror);
    }
    void CrossFade(Key key, float blendingTime) { Play(key, blendingTime, 0.0f, currentMirror); }
    /// Back to the default clip.
    void Stop();
    void Pause();
    bool IsPlaying(Key key) const { return currentAnimationData && key.Means(currentAnimationData); }
    /// True as well while it is blended out of and still weighs as much.
    bool IsPlaying(Key key, float weight) const;

    void SetCurrentClipPosition(float normalizedTime, bool pause = false);
    float GetCurrentClipPosition() const;
    /// How many lengths of the current clip a blend out of it takes that is to last as many seconds.
    float LengthsFor(float seconds) const;
    std::string GetCurrentClipName() const;
    Ptr<AnimationData> GetCurrentAnimationData() const { return currentAnimationData; }
    int GetCurrentClipPlayCount() const { return currentAnimationData->timesPlayed; }
    float GetCurrentClipTime() const { return currentAnimationData->secondsPlayed; }
    float GetCurrentClipLength() const { return currentAnimationData->length; }

    /// Of the animator; never backwards, which is the states' matter.
    void SetSpeed(float speed);
    void SetSpeed(Key key, float speed);
    void SetNormalizedSpeed(Key key, float normalizedSpeed);
    void RestoreSpeed();
    void Rewind();
    float GetSpeed() const { return animator->speed; }
    float GetSpeed(Key key) const { return GetAnimationData(key)->speed; }
    float GetNormalizedSpeed(Key key) const { return GetAnimationData(key)->normalizedSpeed; }
    void SetWrapMode(WrapMode wrapMode) { defaultWrapMode = wrapMode; }
    void SetWrapMode(Key key, WrapMode wrapMode);
    void SetMirror(bool toggle, float blendingTime = 0.0f, bool force = false);

    /// Once in a fixed step, before the fighter's controller.
    void DoFixedUpdate();
    /// How far this step moved the figure.
    Vec2 GetDeltaPosition();

    // The blend, as the tables of motion see it.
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
    void TakeOwnRecords();
    void BlendTo(ClipState state, float duration, float normalizedTime, bool lastMirror);
    void DetRootMotionPlayed(float blendingTime, float speed, bool previousMirror);
    void DetRootMotionStepBegin();
    void AdvanceCurrentClip();
    void EndOfLoop();
    void EndOfClip();

    bool _detRmValid = false; // the table may read the current clip in this step
    float _detRmSecondsBefore = 0.0f;
    ClipBlend m_blend;
    // A clip that begins again has moved the figure before.
    bool m_hasLooped = false; // in this step
    Vec2 m_travelToLoop{0.0f};
    Heap m_records;
    Ptr<AnimationData> m_firstRecord; // of the heap: the default one, unless the figure is a copy
};
