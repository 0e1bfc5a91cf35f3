#include "engine/render/ScreenFade.h"

#include "engine/scene/Time.h"

#include <algorithm>

namespace ScreenFade {
namespace {

struct State
{
    Color from{0.0f, 0.0f, 0.0f, 0.0f};
    Color to{0.0f, 0.0f, 0.0f, 0.0f};
    double start = 0.0;
    float seconds = 0.0f;
    Color cover{0.0f, 0.0f, 0.0f, 0.0f};
};
State& Get()
{
    static State* state = new State;
    return *state;
}

float Progress()
{
    const State& state = Get();
    auto passed = static_cast<float>(Time::UnscaledNow() - state.start);
    return state.seconds > 0.0f ? std::clamp(passed / state.seconds, 0.0f, 1.0f) : 1.0f;
}

void Begin(Color to, float seconds)
{
    Color from = ScreenFade::Now();
    // if nothing covered the picture before, only the alpha changes, not the colour
    if (from.a == 0.0f) from = to.WithAlpha(0.0f);
    Get() = {from, to, Time::UnscaledNow(), seconds, Get().cover};
}

}
}

void ScreenFade::ToColor(Color color, float seconds) { Begin(color, seconds); }
void ScreenFade::Back(float seconds) { Begin(Now().WithAlpha(0.0f), seconds); }
bool ScreenFade::IsRunning() { return Progress() < 1.0f; }
Color ScreenFade::Now() { return Color::Blend(Get().from, Get().to, Progress()); }
void ScreenFade::Cover(Color color) { Get().cover = color; }
Color ScreenFade::Covered() { return Get().cover; }
