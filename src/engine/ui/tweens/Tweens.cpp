#include "engine/ui/tweens/Tweens.h"

#include "engine/base/Fields.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "engine/ui/widgets/Widget.h"

#include <algorithm>
#include <cmath>

template <class T> static T Between(const T& from, const T& to, float progress)
{
    return from + (to - from) * progress;
}

void TweenPosition::Describe(Fields& f)
{
    Tween::Describe(f);
    f("from", from);
    f("to", to);
    f("isWorld", isWorld);
}

void TweenPosition::Apply(float progress)
{
    Vec3 position = Between(from, to, progress);
    if (isWorld)
        Object().SetPosition(position);
    else
        Object().SetLocalPosition(position);
}

TweenPosition& TweenPosition::Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options)
{
    auto& tween = Renew<TweenPosition>(object);
    tween.from = object.LocalPosition();
    tween.to = to;
    tween.isWorld = false;
    tween.Start(seconds, options);
    return tween;
}

TweenPosition& TweenPosition::BeginWorld(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options)
{
    auto& tween = Renew<TweenPosition>(object);
    tween.from = object.Position();
    tween.to = to;
    tween.isWorld = true;
    tween.Start(seconds, options);
    return tween;
}

void TweenScale::Describe(Fields& f)
{
    Tween::Describe(f);
    f("from", from);
    f("to", to);
}

void TweenScale::Apply(float progress) { Object().SetLocalScale(Between(from, to, progress)); }

TweenScale& TweenScale::Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options)
{
    auto& tween = Renew<TweenScale>(object);
    tween.from = object.LocalScale();
    tween.to = to;
    tween.Start(seconds, options);
    return tween;
}

void TweenRotation::Describe(Fields& f)
{
    Tween::Describe(f);
    f("from", from);
    f("to", to);
    f("quaternionLerp", quaternionLerp);
}

void TweenRotation::Apply(float progress)
{
    progress = std::clamp(progress, 0.0f, 1.0f);
    Object().SetLocalRotation(quaternionLerp ? glm::slerp(FromEuler(from), FromEuler(to), progress)
                                             : FromEuler(Between(from, to, progress)));
}

TweenRotation& TweenRotation::Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options)
{
    auto& tween = Renew<TweenRotation>(object);
    tween.from = ToEuler(object.LocalRotation());
    tween.to = to;
    tween.quaternionLerp = true;
    tween.Start(seconds, options);
    return tween;
}

void TweenAlpha::Describe(Fields& f)
{
    Tween::Describe(f);
    f("from", from);
    f("to", to);
}

void TweenAlpha::Apply(float progress)
{
    float alpha = std::clamp(Between(from, to, progress), 0.0f, 1.0f);
    if (auto* group = Get<DrawGroup>())
        group->SetAlpha(alpha);
    else if (auto* widget = Get<Widget>())
        widget->SetAlpha(alpha);
}

TweenAlpha& TweenAlpha::Begin(SceneObject& object, float seconds, float to, const TweenOptions& options)
{
    auto& tween = Renew<TweenAlpha>(object);
    auto* group = object.Get<DrawGroup>();
    auto* widget = object.Get<Widget>();
    tween.from = group ? group->Alpha() : widget ? widget->Alpha() : to;
    tween.to = to;
    tween.Start(seconds, options);
    return tween;
}

void TweenColor::Describe(Fields& f)
{
    Tween::Describe(f);
    f("from", from);
    f("to", to);
}

void TweenColor::Apply(float progress)
{
    if (auto* widget = Get<Widget>()) widget->SetColor(Color::Blend(from, to, std::clamp(progress, 0.0f, 1.0f)));
}

TweenColor& TweenColor::Begin(SceneObject& object, float seconds, Color to, const TweenOptions& options)
{
    auto& tween = Renew<TweenColor>(object);
    auto* widget = object.Get<Widget>();
    tween.from = widget ? widget->GetColor() : to;
    tween.to = to;
    tween.Start(seconds, options);
    return tween;
}

void TweenSize::Describe(Fields& f)
{
    Tween::Describe(f);
    f("from", from);
    f("to", to);
}

void TweenSize::Apply(float progress)
{
    Vec2 size = Between(from, to, progress);
    if (auto* widget = Get<Widget>())
        widget->SetSize(static_cast<int>(std::lround(size.x)), static_cast<int>(std::lround(size.y)));
}

TweenSize& TweenSize::Begin(SceneObject& object, float seconds, Vec2 to, const TweenOptions& options)
{
    auto& tween = Renew<TweenSize>(object);
    auto* widget = object.Get<Widget>();
    tween.from = widget ? Vec2(widget->Width(), widget->Height()) : to;
    tween.to = to;
    tween.Start(seconds, options);
    return tween;
}

void TweenProgressBar::Describe(Fields& f)
{
    Tween::Describe(f);
    f("from", from);
    f("to", to);
}

void TweenProgressBar::Apply(float progress)
{
    if (auto* bar = Get<ProgressBar>()) bar->SetValue(Between(from, to, std::clamp(progress, 0.0f, 1.0f)));
}

TweenProgressBar& TweenProgressBar::Begin(SceneObject& object, float seconds, float to, const TweenOptions& options)
{
    auto& tween = Renew<TweenProgressBar>(object);
    auto* bar = object.Get<ProgressBar>();
    tween.from = bar ? bar->Value() : to;
    tween.to = to;
    tween.Start(seconds, options);
    return tween;
}
