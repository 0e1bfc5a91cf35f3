// Plays a fighter's clips by name on a legacy animation of the same object: an alternative to AnimatorControl.
// At rest: no fighter's record asks for this yet.
#pragma once

#include "engine/anim/LegacyAnimation.h"

struct LegacyAnimationData
{
    std::shared_ptr<Clip> clip;
    std::string clipName; // name of the clip, and of the state that plays it
    float speed = 1.0f;
    WrapMode wrapMode = WrapMode::Default;
    float length = 0.0f;
    float originalSpeed = 1.0f;
    float normalizedSpeed = 1.0f;
};

class LegacyControl final : public Component
{
public:
    using Record = std::shared_ptr<LegacyAnimationData>;

    std::vector<Record> animations;
    bool debugMode = false;              // shows the current clip on the screen, for developers
    bool overrideAnimatorUpdate = false; // the fixed steps drive the clips instead of the drawn frames
    Ref<LegacyAnimation> animator;
    Record currentAnimationData;
    bool currentMirror = false;
    float globalSpeed = 1.0f;
    Vec3 lastPosition{0.0f};

    void AddClip(const std::shared_ptr<Clip>& clip, std::string name);
    void AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode);
    void AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode, float length);
    void RemoveClip(std::string_view name) { std::erase(animations, GetAnimationData(name)); }
    void RemoveClip(const std::shared_ptr<Clip>& clip) { std::erase(animations, GetAnimationData(clip)); }
    /// Returns the record of the clip with this name; null if there is none.
    Record GetAnimationData(std::string_view name) const;
    Record GetAnimationData(const std::shared_ptr<Clip>& clip) const;
    /// Returns the animation component's state that plays the record's clip; null if the clip has been removed.
    LegacyState* AnimState(const Record& record) const;

    void Play(std::string_view name, float blendingTime, float normalizedTime);
    void Play(const Record& record, float blendingTime, float normalizedTime);
    void Stop() { animator->Stop(); }
    void Stop(std::string_view name) { animator->Stop(name); }
    void Pause() { globalSpeed = 0.0f; }
    bool IsPlaying(std::string_view name) const;
    bool IsPlaying(const Record& record) const { return record && record == currentAnimationData; }
    void SetCurrentClipPosition(float normalizedTime, bool pause = false);
    float GetCurrentClipPosition() const;

    void SetSpeed(float speed);
    void SetSpeed(const Record& record, float speed);
    void SetSpeed(std::string_view name, float speed) { SetSpeed(GetAnimationData(name), speed); }
    void SetNormalizedSpeed(const Record& record, float normalizedSpeed);
    void SetNormalizedSpeed(std::string_view name, float normalizedSpeed)
    {
        SetNormalizedSpeed(GetAnimationData(name), normalizedSpeed);
    }
    float GetSpeed() const { return globalSpeed; }
    float GetSpeed(std::string_view name) const;
    float GetNormalizedSpeed(std::string_view name) const;
    void RestoreSpeed();

    /// Plays the clips on by one fixed step. Called before the step of the fighter's controller.
    void DoFixedUpdate();
    /// How far the object has moved since the last call.
    Vec2 GetDeltaPosition();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    void ShowOverlay();
    std::string OverlayText() const;

    Ref<SceneObject> m_overlay; // the display of the current clip, which exists while debugMode is on
};
