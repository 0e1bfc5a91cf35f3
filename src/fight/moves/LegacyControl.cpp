#include "fight/moves/LegacyControl.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>

void LegacyControl::Describe(Fields& f)
{
    MEMBERS(f, animations, debugMode, overrideAnimatorUpdate, animator, currentAnimationData, currentMirror,
            globalSpeed, lastPosition);
    SKIPPED(f, m_overlay);
}

void LegacyControl::OnCreated()
{
    animator = Get<LegacyAnimation>();
    lastPosition = Object().Position();
}

void LegacyControl::OnStarted()
{
    if (!animations.empty()) currentAnimationData = animations.front();
    if (!overrideAnimatorUpdate) return;
    for (auto& [name, state] : animator->States()) state.speed = 0.0f;
}

void LegacyControl::OnLateFrame()
{
    if (debugMode || m_overlay) ShowOverlay();
}

void LegacyControl::OnDestroyed()
{
    if (m_overlay) m_overlay->Destroy();
}

// --- The registered clips

void LegacyControl::AddClip(const std::shared_ptr<Clip>& clip, std::string name)
{
    AddClip(clip, std::move(name), 1.0f, animator->wrapMode);
}
void LegacyControl::AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode)
{
    AddClip(clip, std::move(name), speed, wrapMode, clip->Length());
}
void LegacyControl::AddClip(const std::shared_ptr<Clip>& clip, std::string name, float speed, WrapMode wrapMode,
                            float length)
{
    auto record = std::make_shared<LegacyAnimationData>();
    record->clip = clip->Copy(name);
    record->clip->wrapMode = wrapMode == WrapMode::Default ? animator->wrapMode : wrapMode;
    record->speed = record->originalSpeed = speed;
    record->length = length;
    record->wrapMode = wrapMode;
    LegacyState& state = animator->AddClip(clip, name);
    // only the fixed steps may advance the clip, not the drawn frames
    state.speed = overrideAnimatorUpdate ? 0.0f : speed;
    state.wrapMode = wrapMode;
    record->clipName = std::move(name);
    animations.push_back(std::move(record));
}

LegacyControl::Record LegacyControl::GetAnimationData(std::string_view name) const
{
    auto found = std::find_if(animations.begin(), animations.end(), [&](auto& data) { return data->clipName == name; });
    return found == animations.end() ? nullptr : *found;
}
LegacyControl::Record LegacyControl::GetAnimationData(const std::shared_ptr<Clip>& clip) const
{
    auto found = std::find_if(animations.begin(), animations.end(), [&](auto& data) { return data->clip == clip; });
    return found == animations.end() ? nullptr : *found;
}

LegacyState* LegacyControl::AnimState(const Record& record) const
{
    return record && animator ? animator->State(record->clipName) : nullptr;
}

// --- Playing

void LegacyControl::Play(std::string_view name, float blendingTime, float normalizedTime)
{
    Play(GetAnimationData(name), blendingTime, normalizedTime);
}

void LegacyControl::Play(const Record& record, float blendingTime, float normalizedTime)
{
    if (!record) return;
    if (currentAnimationData) {
        currentAnimationData->normalizedSpeed = 1.0f;
        currentAnimationData->speed = currentAnimationData->originalSpeed;
    }
    currentAnimationData = record;
    if (blendingTime == 0.0f)
        animator->Play(record->clipName);
    else
        animator->CrossFade(record->clipName, blendingTime);
    if (LegacyState* state = AnimState(record)) state->SetNormalizedTime(normalizedTime);
    SetSpeed(record->speed);
    animator->Sample();
}

bool LegacyControl::IsPlaying(std::string_view name) const
{
    Record record = GetAnimationData(name);
    bool holdsItsEnd = IsPlaying(record) && record->wrapMode == WrapMode::ClampForever;
    return holdsItsEnd || animator->IsPlaying(name);
}

void LegacyControl::SetCurrentClipPosition(float normalizedTime, bool pause)
{
    if (LegacyState* state = AnimState(currentAnimationData))
        state->SetNormalizedTime(std::clamp(normalizedTime, 0.0f, 1.0f));
    if (pause) Pause();
}
float LegacyControl::GetCurrentClipPosition() const
{
    LegacyState* state = AnimState(currentAnimationData);
    return state ? state->NormalizedTime() : 0.0f;
}

void LegacyControl::DoFixedUpdate()
{
    LegacyState* state = AnimState(currentAnimationData);
    if (!overrideAnimatorUpdate || !state) return;
    state->time += Time::FixedDelta() * globalSpeed;
    animator->Sample();
}

Vec2 LegacyControl::GetDeltaPosition()
{
    Vec3 position = Object().Position();
    return Vec2(position - std::exchange(lastPosition, position));
}

// --- Speed

void LegacyControl::SetSpeed(float speed)
{
    globalSpeed = speed;
    if (overrideAnimatorUpdate) return;
    for (auto& [name, state] : animator->States()) state.speed = speed;
}

void LegacyControl::SetSpeed(const Record& record, float speed)
{
    if (!record) return;
    record->speed = speed;
    record->normalizedSpeed = speed / record->originalSpeed;
    if (record == currentAnimationData) SetSpeed(speed);
}

void LegacyControl::SetNormalizedSpeed(const Record& record, float normalizedSpeed)
{
    if (!record) return;
    record->normalizedSpeed = normalizedSpeed;
    record->speed = record->originalSpeed * normalizedSpeed;
    if (record == currentAnimationData) SetSpeed(record->speed);
}

float LegacyControl::GetSpeed(std::string_view name) const
{
    Record record = GetAnimationData(name);
    return record ? record->speed : 0.0f;
}
float LegacyControl::GetNormalizedSpeed(std::string_view name) const
{
    Record record = GetAnimationData(name);
    return record ? record->normalizedSpeed : 0.0f;
}

void LegacyControl::RestoreSpeed()
{
    if (!currentAnimationData) return;
    SetSpeed(currentAnimationData->speed);
    if (overrideAnimatorUpdate) return;
    for (auto& [name, state] : animator->States())
        if (Record record = GetAnimationData(name)) state.speed = record->speed;
}
