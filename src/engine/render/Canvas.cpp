#include "engine/render/Canvas.h"

#include <limits>

namespace Canvas {
namespace {

// Batches stay in the list when it is cleared, so that their vertices keep their memory from frame to frame.
struct State
{
    std::vector<CanvasBatch> batches;
    size_t count = 0;
    int (*depthOf)(const SceneObject&) = nullptr;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

}
}

void Canvas::Submit(const CanvasBatch& batch)
{
    State& state = Get();
    if (batch.vertices.empty()) return;
    if (state.count == state.batches.size()) state.batches.emplace_back();
    state.batches[state.count++] = batch;
}

void Canvas::Clear()
{
    State& state = Get();
    for (size_t i = 0; i < state.count; ++i) state.batches[i].texture.reset();
    state.count = 0;
}

int Canvas::DepthOf(const SceneObject& effect)
{
    return Get().depthOf ? Get().depthOf(effect) : std::numeric_limits<int>::max();
}
void Canvas::SetDepths(int (*depthOf)(const SceneObject&)) { Get().depthOf = depthOf; }

std::span<const CanvasBatch> Canvas::Batches() { return {Get().batches.data(), Get().count}; }
