// The kinds of tweens. Each begins from where the object is; its own from and to can be set in a layout.
#pragma once

#include "engine/base/Color.h"
#include "engine/ui/tweens/Tween.h"

/// Base of all kinds of tweens. Each kind reads and sets its own value.
template <class Kind, class Value> class TweenOf : public Tween
{
public:
    Value from{};
    Value to{};

    void Describe(Fields& f) override;
    static Kind& Begin(SceneObject& object, float seconds, Value to, const TweenOptions& options = {});

protected:
    void Apply(float progress) override;
};

class TweenPosition : public TweenOf<TweenPosition, Vec3>
{
public:
    bool isWorld = false;

    void Describe(Fields& f) override;
    static TweenPosition& Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options = {});
    static TweenPosition& BeginWorld(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options = {});

private:
    friend TweenOf;
    Vec3 Now() const;
    void Set(Vec3 position);
};

class TweenScale : public TweenOf<TweenScale, Vec3>
{
public:
    TweenScale() { from = to = Vec3(1.0f); }

private:
    friend TweenOf;
    Vec3 Now() const { return Object().LocalScale(); }
    void Set(Vec3 scale) { Object().SetLocalScale(scale); }
};

/// Turns its object. Angles are in degrees.
class TweenRotation : public TweenOf<TweenRotation, Vec3>
{
public:
    bool quaternionLerp = false; // turns the shortest way, instead of changing each angle by itself

    void Describe(Fields& f) override;
    static TweenRotation& Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options = {});

protected:
    void Apply(float progress) override;

private:
    friend TweenOf;
    Vec3 Now() const { return ToEuler(Object().LocalRotation()); }
    void Set(Vec3 degrees) { Object().SetLocalRotation(FromEuler(degrees)); }
};

/// Changes the alpha of the object's draw group, or else of its widget.
class TweenAlpha : public TweenOf<TweenAlpha, float>
{
public:
    TweenAlpha() { from = to = 1.0f; }

private:
    friend TweenOf;
    float Now() const;
    void Set(float alpha);
};

/// Changes the colour of the object's widget, including its alpha.
class TweenColor : public TweenOf<TweenColor, Color>
{
    friend TweenOf;
    Color Now() const;
    void Set(Color color);
};

/// Moves the object's progress bar from its current value.
class TweenProgressBar : public TweenOf<TweenProgressBar, float>
{
public:
    TweenProgressBar() { to = 1.0f; }

private:
    friend TweenOf;
    float Now() const;
    void Set(float value);
};

/// Changes the size of the object's widget.
class TweenSize : public TweenOf<TweenSize, Vec2>
{
public:
    TweenSize() { from = to = Vec2(100.0f); }

private:
    friend TweenOf;
    Vec2 Now() const;
    void Set(Vec2 size);
};
