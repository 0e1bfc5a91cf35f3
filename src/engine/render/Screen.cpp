#include "engine/render/Screen.h"

#include "engine/base/Math.h"

#include <algorithm>
#include <utility>

namespace Screen {
namespace {

struct State
{
    int width = 1280;
    int height = 720;
    int barHeight = 0;
    float sceneScale = 1.0f;
    bool isDimmed = false;
    Event<> sizeChanged;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

}
}

int Screen::Width() { return Get().width; }
int Screen::Height() { return Get().height; }
float Screen::Aspect() { return static_cast<float>(Width()) / static_cast<float>(Height()); }
float Screen::SceneScale() { return Get().sceneScale; }
void Screen::SetSceneScale(float scale) { Get().sceneScale = std::clamp(scale, 0.25f, 1.0f); }
void Screen::DimScenes() { Get().isDimmed = true; }
bool Screen::TakeDimmed() { return std::exchange(Get().isDimmed, false); }
Event<>& Screen::SizeChanged() { return Get().sizeChanged; }

void Screen::FitInto(int windowWidth, int windowHeight)
{
    constexpr float narrowest = 4.0f / 3.0f;
    const int highest = ToInt(static_cast<float>(windowWidth) / narrowest);
    Get().barHeight = std::max(windowHeight - highest, 0) / 2;
    SetSize(windowWidth, windowHeight - 2 * BarHeight());
}
int Screen::BarHeight() { return Get().barHeight; }

void Screen::SetSize(int width, int height)
{
    width = std::max(width, 1); // a minimised window has size 0, but other code divides by the size
    height = std::max(height, 1);
    if (width == Width() && height == Height()) return;
    Get().width = width;
    Get().height = height;
    SizeChanged().Raise();
}
