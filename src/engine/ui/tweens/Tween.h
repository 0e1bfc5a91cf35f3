// Moves one value of its object over time. An object has at most one tween of a kind: starting a new one replaces the
// running one, along with its completion handler. Tweens.h lists the kinds.
//
//     TweenPosition::Begin(panel, 0.3f, posOn, {.ease = Ease::InOut, .then = [this] { ShowRows(); }});
//
// A layout can hold a tween for later: <TweenScale name="tweenPulse" to="1.1,1.1,1.1" style="PingPong"/>
#pragma once

#include "engine/base/NamedEnum.h"

#include "engine/base/Curve.h"
#include "engine/base/Ease.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/MethodCall.h"

struct TweenOptions
{
    float delay = 0.0f;
    Ease ease = Ease::Linear;
    Curve curve;                // used in place of the easing, if it has any points
    bool isScaled = false;      // whether the tween follows the game's time, which may be slowed or stopped
    std::function<void()> then; // called when the tween has ended
    std::string thenCall;       // method of the object's components that is called when the tween has ended
};

NAMED_ENUM(TweenStyle, Once, Loop, PingPong)

class Tween : public Component
{
public:
    float duration = 0.25f;
    float delay = 0.0f;
    Ease ease = Ease::Linear;
    Curve curve;
    TweenStyle style = TweenStyle::Once;
    bool isScaled = false;
    MethodCall onFinished;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;

    /// Enables the tween, which then plays from its current value to its end.
    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); } // At rest: nothing calls this yet
    void Play(bool isForward);
    void ResetToBeginning();
    /// How far the tween is: 0 at its start, 1 at its end.
    float Fraction() const { return m_fraction; }

protected:
    /// Sets the value: 0 is the start and 1 the end, but curves and some easings go beyond them.
    virtual void Apply(float progress) = 0;

    /// Finds or adds the object's tween of that kind, and stops it if it is running.
    template <class Kind> static Kind& Renew(SceneObject& object)
    {
        if (Kind* known = object.Get<Kind>()) {
            known->Forget();
            return *known;
        }
        auto added = std::make_unique<Kind>();
        added->SetEnabled(false);
        return static_cast<Kind&>(object.AddComponent(std::move(added)));
    }
    void Start(float seconds, const TweenOptions& options);

private:
    void Forget();
    void ApplyFraction();
    void Finish();

    float m_fraction = 0.0f;
    float m_waited = 0.0f;
    bool m_isForward = true;
    int m_startFrame = -1;
    std::function<void()> m_then;
};
