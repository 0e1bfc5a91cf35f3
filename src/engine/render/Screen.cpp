#include "engine/render/Screen.h"

#include <algorithm>

namespace {

struct State
{
    int width = 1280;
    int height = 720;
    float sceneScale = 1.0f;
    Event<> sizeChanged;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

}

int Screen::Width() { return Get().width; }
int Screen::Height() { return Get().height; }
float Screen::Aspect() { return static_cast<float>(Width()) / static_cast<float>(Height()); }
float Screen::SceneScale() { return Get().sceneScale; }
void Screen::SetSceneScale(float scale) { Get().sceneScale = std::clamp(scale, 0.25f, 1.0f); }
Event<>& Screen::SizeChanged() { return Get().sizeChanged; }

void Screen::SetSize(int width, int height)
{
    width = std::max(width, 1); // a minimised window has no size, and nobody should divide by it
    height = std::max(height, 1);
    if (width == Width() && height == Height()) return;
    Get().width = width;
    Get().height = height;
    SizeChanged().Raise();
}
