#include "engine/ui/tweens/Tweens.h"

#include "engine/base/Fields.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "engine/ui/widgets/Widget.h"

#include <algorithm>
#include <cmath>

// --- What the kinds share

template <class T> static T Between(const T& from, const T& to, float progress)
{
    return from + (to - from) * progress;
}
static Color Between(const Color& from, const Color& to, float progress)
{
    return Color::Blend(from, to, std::clamp(progress, 0.0f, 1.0f));
}

template <class Kind, class Value> void TweenOf<Kind, Value>::Describe(Fields& f)
{
    Tween::Describe(f);
    MEMBERS(f, from, to);
}

template <class Kind, class Value> void TweenOf<Kind, Value>::Apply(float progress)
{
    static_cast<Kind*>(this)->Set(Between(from, to, progress));
}

template <class Kind, class Value>
Kind& TweenOf<Kind, Value>::Begin(SceneObject& object, float seconds, Value to, const TweenOptions& options)
{
    Kind& tween = Renew<Kind>(object);
    tween.from = tween.Now();
    tween.to = to;
    tween.Start(seconds, options);
    return tween;
}

template class TweenOf<TweenPosition, Vec3>;
template class TweenOf<TweenScale, Vec3>;
template class TweenOf<TweenRotation, Vec3>;
template class TweenOf<TweenAlpha, float>;
template class TweenOf<TweenColor, Color>;
template class TweenOf<TweenProgressBar, float>;
template class TweenOf<TweenSize, Vec2>;

// --- Places and turns

void TweenPosition::Describe(Fields& f)
{
    TweenOf::Describe(f);
    MEMBERS(f, isWorld);
}

Vec3 TweenPosition::Now() const { return isWorld ? Object().Position() : Object().LocalPosition(); }

void TweenPosition::Set(Vec3 position)
{
    if (isWorld)
        Object().SetPosition(position);
    else
        Object().SetLocalPosition(position);
}

TweenPosition& TweenPosition::Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options)
{
    Renew<TweenPosition>(object).isWorld = false;
    return TweenOf::Begin(object, seconds, to, options);
}

TweenPosition& TweenPosition::BeginWorld(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options)
{
    Renew<TweenPosition>(object).isWorld = true;
    return TweenOf::Begin(object, seconds, to, options);
}

void TweenRotation::Describe(Fields& f)
{
    TweenOf::Describe(f);
    MEMBERS(f, quaternionLerp);
}

void TweenRotation::Apply(float progress)
{
    progress = std::clamp(progress, 0.0f, 1.0f);
    if (quaternionLerp)
        Object().SetLocalRotation(glm::slerp(FromEuler(from), FromEuler(to), progress));
    else
        TweenOf::Apply(progress);
}

TweenRotation& TweenRotation::Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options)
{
    Renew<TweenRotation>(object).quaternionLerp = true;
    return TweenOf::Begin(object, seconds, to, options);
}

// --- Looks

float TweenAlpha::Now() const
{
    if (auto* group = Get<DrawGroup>()) return group->Alpha();
    auto* widget = Get<Widget>();
    return widget ? widget->Alpha() : to;
}

void TweenAlpha::Set(float alpha)
{
    alpha = std::clamp(alpha, 0.0f, 1.0f);
    if (auto* group = Get<DrawGroup>())
        group->SetAlpha(alpha);
    else if (auto* widget = Get<Widget>())
        widget->SetAlpha(alpha);
}

Color TweenColor::Now() const
{
    auto* widget = Get<Widget>();
    return widget ? widget->GetColor() : to;
}

void TweenColor::Set(Color color)
{
    if (auto* widget = Get<Widget>()) widget->SetColor(color);
}

float TweenProgressBar::Now() const
{
    auto* bar = Get<ProgressBar>();
    return bar ? bar->Value() : to;
}

void TweenProgressBar::Set(float value)
{
    if (auto* bar = Get<ProgressBar>()) bar->SetValue(value);
}

Vec2 TweenSize::Now() const
{
    auto* widget = Get<Widget>();
    return widget ? Vec2(widget->Width(), widget->Height()) : to;
}

void TweenSize::Set(Vec2 size)
{
    if (auto* widget = Get<Widget>())
        widget->SetSize(static_cast<int>(std::lround(size.x)), static_cast<int>(std::lround(size.y)));
}
