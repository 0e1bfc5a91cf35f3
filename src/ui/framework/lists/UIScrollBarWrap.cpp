/*
 * Keeps a size and a value between 0 and 1 and turns them into the place and length of the
 * foreground on its track. Both setters clamp, skip unchanged input and then call ForceUpdate.
 * SetSize also starts the fade.
 */
#include "ui/framework/lists/UIScrollBarWrap.h"

#include "engine/base/Fields.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Widget.h"

#include <algorithm>
#include <cmath>

void UIScrollBarWrap::Describe(Fields& f)
{
    MEMBERS(f, widgetForeground, widgetBackground, isHorizontal, isInverted, mSize, mValue, mActive);
}

void UIScrollBarWrap::SetSize(float size)
{
    constexpr float fadeSeconds = 0.25f;
    size = std::clamp(size, 0.0f, 1.0f);
    if (size == mSize) return;
    mSize = size;
    ForceUpdate();
    bool isNeeded = size < 1.0f;
    // The fade starts only when the need for the bar changes, so resizing a visible bar doesn't
    // restart it.
    if (isNeeded != std::exchange(mActive, isNeeded)) TweenAlpha::Begin(Object(), fadeSeconds, isNeeded ? 1.0f : 0.0f);
}

void UIScrollBarWrap::SetValue(float value)
{
    value = std::clamp(value, 0.0f, 1.0f);
    if (value == mValue) return;
    mValue = value;
    ForceUpdate();
}

void UIScrollBarWrap::ForceUpdate()
{
    if (!widgetForeground || !widgetBackground) return;
    int axis = isHorizontal ? 0 : 1;
    Vec4 track = widgetBackground->LocalBounds();
    float length = track[axis + 2] - track[axis];
    // The middle stays half a bar away from both ends: size 0.25 and value 1 give 0.125 + 0.75 =
    // 0.875, so the bar ends exactly at 1.
    float middle = mSize / 2 + mValue * (1.0f - mSize);
    if (isInverted) middle = 1.0f - middle;
    Vec3 place = widgetForeground->Object().LocalPosition();
    place[axis] = track[axis] + middle * length;
    widgetForeground->Object().SetLocalPosition(place);
    int size = static_cast<int>(std::lround(mSize * length));
    widgetForeground->SetSize(isHorizontal ? size : widgetForeground->Width(),
                              isHorizontal ? widgetForeground->Height() : size);
}
