/*
 * Draws one arrow of a row and animates it. Its own object carries the tweens for place, scale and
 * alpha, while spriteTarget carries direction, colour and shaking, so that both kinds of movement
 * can run together. An arrow is used again for later rows: EnableMatch must come first, since it
 * undoes what fading, shaking or a hint left behind. Hint and Shake both move the sprite, so
 * ErrorMatch stops running routines before it starts to shake.
 */
#include "fight/hud/quicktime/PanelGameQTEMatchObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <cmath>

static float DegreesOf(SwipeDirection direction)
{
    switch (direction) {
    case SwipeDirection::Left:
        return 180.0f;
    case SwipeDirection::Up:
        return 90.0f;
    case SwipeDirection::Down:
        return 270.0f;
    default:
        return 0.0f;
    }
}

void PanelGameQTEMatchObject::Describe(Fields& f)
{
    MEMBERS(f, spriteTarget);
    SKIPPED(f, _direction);
}

void PanelGameQTEMatchObject::EnableMatch(SwipeDirection direction, float x)
{
    StopAllRoutines();
    _direction = direction;
    Object().SetActive(true);
    spriteTarget->SetColor({});
    spriteTarget->Object().SetLocalPosition(Vec3(0.0f));
    spriteTarget->Object().SetLocalRotation(FromEuler({0.0f, 0.0f, DegreesOf(direction)}));
    TweenAlpha::Begin(Object(), 0.0f, 1.0f);
    ScaleMatch(1.0f, 0.0f);
    MoveMatch(x, 0.0f);
}

void PanelGameQTEMatchObject::MoveMatch(float x, float seconds)
{
    TweenPosition::Begin(Object(), seconds, {x, 0.0f, 0.0f}, {.ease = Ease::InOut});
}

void PanelGameQTEMatchObject::ScaleMatch(float scale, float seconds)
{
    TweenScale::Begin(Object(), seconds, Vec3(scale), {.ease = Ease::InOut});
}

void PanelGameQTEMatchObject::CompleteMatch(float x, float seconds, Color color)
{
    StopAllRoutines();
    // A stopped Hint or Shake may have left the sprite away from its place.
    spriteTarget->Object().SetLocalPosition(Vec3(0.0f));
    spriteTarget->SetColor(color);
    MoveMatch(x, seconds);
    ScaleMatch(1.0f, seconds);
    TweenAlpha::Begin(Object(), seconds, 0.0f);
}

void PanelGameQTEMatchObject::ErrorMatch(float seconds, Color color)
{
    StopAllRoutines();
    spriteTarget->SetColor(color);
    StartRoutine(Shake(seconds));
}

void PanelGameQTEMatchObject::ResetMatch(Color color)
{
    constexpr float seconds = 0.25f;
    StopAllRoutines();
    spriteTarget->SetColor(color);
    ScaleMatch(1.0f, 0.0f);
    TweenAlpha::Begin(Object(), seconds, 0.0f);
}

Routine PanelGameQTEMatchObject::Hint(float delay)
{
    constexpr float shakes = 0.7f, rests = 0.7f, width = 12.0f, turns = 2.0f;
    co_await UnscaledSeconds(delay);
    // Runs until StopAllRoutines, in cycles of 1.4 seconds. In the second half of a cycle `part`
    // stays 1 and the offset 0, so the arrow rests.
    for (float passed = 0.0f;; passed = std::fmod(passed + Time::UnscaledDelta(), shakes + rests)) {
        const float part = std::min(passed / shakes, 1.0f);
        const float offset = (1.0f - part) * std::sin(part * turns * 2.0f * Pi) * width;
        // The rotation turns the offset too, so the arrow shakes along the direction in which it
        // points.
        spriteTarget->Object().SetLocalPosition(spriteTarget->Object().LocalRotation() * Vec3(offset, 0.0f, 0.0f));
        co_await NextFrame();
    }
}

Routine PanelGameQTEMatchObject::Shake(float seconds)
{
    constexpr float width = 18.0f, timesASecond = 8.0f;
    for (float left = seconds; left > 0.0f; left -= Time::Delta()) {
        const float turn = left * timesASecond * 2.0f * Pi;
        // The swing shrinks with the time left: up to 18 units at the start, up to 9 at half time.
        spriteTarget->Object().SetLocalX(std::sin(turn) * width * left / seconds);
        co_await NextFrame();
    }
    spriteTarget->Object().SetLocalX(0.0f);
    spriteTarget->SetColor({});
}
