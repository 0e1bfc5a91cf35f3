// The kinds of tweens. Each begins from where the object is; its own from and to can be set in a layout.
#pragma once

#include "engine/base/Color.h"
#include "engine/ui/tweens/Tween.h"

class TweenPosition : public Tween
{
public:
    Vec3 from{0.0f};
    Vec3 to{0.0f};
    bool isWorld = false;

    void Describe(Fields& f) override;
    static TweenPosition& Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options = {});
    static TweenPosition& BeginWorld(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options = {});

protected:
    void Apply(float progress) override;
};

class TweenScale : public Tween
{
public:
    Vec3 from{1.0f};
    Vec3 to{1.0f};

    void Describe(Fields& f) override;
    static TweenScale& Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options = {});

protected:
    void Apply(float progress) override;
};

class TweenRotation : public Tween
{
public:
    Vec3 from{0.0f}; // degrees
    Vec3 to{0.0f};
    bool quaternionLerp = false; // the shortest way in place of each angle by itself

    void Describe(Fields& f) override;
    static TweenRotation& Begin(SceneObject& object, float seconds, Vec3 to, const TweenOptions& options = {});

protected:
    void Apply(float progress) override;
};

/// Of the object's draw group; where it has none, of its widget.
class TweenAlpha : public Tween
{
public:
    float from = 1.0f;
    float to = 1.0f;

    void Describe(Fields& f) override;
    static TweenAlpha& Begin(SceneObject& object, float seconds, float to, const TweenOptions& options = {});

protected:
    void Apply(float progress) override;
};

/// Of the object's widget. Its alpha moves too.
class TweenColor : public Tween
{
public:
    Color from;
    Color to;

    void Describe(Fields& f) override;
    static TweenColor& Begin(SceneObject& object, float seconds, Color to, const TweenOptions& options = {});

protected:
    void Apply(float progress) override;
};

/// Of the object's progress bar, from its present value.
class TweenProgressBar : public Tween
{
public:
    float from = 0.0f;
    float to = 1.0f;

    void Describe(Fields& f) override;
    static TweenProgressBar& Begin(SceneObject& object, float seconds, float to, const TweenOptions& options = {});

protected:
    void Apply(float progress) override;
};

/// Of the object's widget.
class TweenSize : public Tween
{
public:
    Vec2 from{100.0f};
    Vec2 to{100.0f};

    void Describe(Fields& f) override;
    static TweenSize& Begin(SceneObject& object, float seconds, Vec2 to, const TweenOptions& options = {});

protected:
    void Apply(float progress) override;
};
