#include "engine/ui/tweens/Tween.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

void Tween::Describe(Fields& f)
{
    MEMBERS(f, duration, delay, ease, curve, style, isScaled, onFinished, m_fraction, m_waited, m_isForward);
    SKIPPED(f, m_startFrame, m_then);
}

void Tween::OnActivated()
{
    m_startFrame = Time::FrameCount(); // the current frame had begun before the tween, so its length doesn't count
    ApplyFraction();
}

void Tween::OnFrame()
{
    if (m_startFrame == Time::FrameCount()) return;
    float seconds = isScaled ? Time::Delta() : Time::UnscaledDelta();
    if (m_waited < delay) {
        m_waited += seconds;
        seconds = m_waited - delay;
        if (seconds < 0.0f) return;
    }
    float change = duration > 0.0f ? seconds / duration : 1.0f;
    m_fraction += m_isForward ? change : -change;
    bool isOver = m_isForward ? m_fraction >= 1.0f : m_fraction <= 0.0f;
    if (isOver && style == TweenStyle::Loop) m_fraction -= std::floor(m_fraction);
    if (isOver && style == TweenStyle::PingPong) {
        m_fraction = std::clamp(m_isForward ? 2.0f - m_fraction : -m_fraction, 0.0f, 1.0f);
        m_isForward = !m_isForward;
    }
    if (isOver && style == TweenStyle::Once)
        Finish();
    else
        ApplyFraction();
}

void Tween::Play(bool isForward)
{
    m_isForward = isForward;
    m_waited = 0.0f;
    m_startFrame = Time::FrameCount();
    SetEnabled(true);
}

void Tween::ResetToBeginning()
{
    m_fraction = 0.0f;
    m_waited = 0.0f;
    ApplyFraction();
}

void Tween::Start(float seconds, const TweenOptions& options)
{
    duration = seconds;
    delay = options.delay;
    ease = options.ease;
    curve = options.curve;
    isScaled = options.isScaled;
    m_then = options.then;
    if (!options.thenCall.empty()) onFinished = {&Object(), options.thenCall, {}};
    if (duration <= 0.0f && delay <= 0.0f)
        Finish();
    else
        Play(true);
}

void Tween::Forget()
{
    SetEnabled(false);
    m_fraction = 0.0f;
    m_isForward = true;
    style = TweenStyle::Once;
    onFinished = {};
    m_then = nullptr;
}

void Tween::ApplyFraction()
{
    float fraction = std::clamp(m_fraction, 0.0f, 1.0f);
    Apply(curve.IsEmpty() ? Eased(ease, fraction) : curve.At(fraction));
}

void Tween::Finish()
{
    m_fraction = m_isForward ? 1.0f : 0.0f;
    ApplyFraction();
    SetEnabled(false);
    // The handlers are taken out before they are called, since they may start the next tween on this component.
    std::function<void()> then = std::exchange(m_then, nullptr);
    MethodCall call = onFinished;
    Ref<Tween> self = this;
    if (then) then();
    if (self) call.Send(*this);
}
