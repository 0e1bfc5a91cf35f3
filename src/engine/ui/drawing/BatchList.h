// The canvas batches of one draw group, from back to front. Buffers are kept from one frame to the next.
#pragma once

#include "engine/render/Canvas.h"
#include "engine/ui/drawing/ClipArea.h"
#include "engine/ui/drawing/WidgetQuads.h"

#include <vector>

class BatchList
{
public:
    /// Empty again, for quads of that depth that show through the clip.
    void Begin(const ClipArea& clip, int depth);
    /// Adds the quads in front of everything before them.
    void Add(const WidgetQuads& quads, float alpha, int layer);
    void Submit() const;

private:
    struct Batch
    {
        CanvasBatch canvas;
        Vec4 bounds{0.0f}; // in the world
    };
    Batch& Open(const WidgetQuads::Run& run, int layer, Vec4 bounds);

    ClipArea m_clip;
    int m_depth = 0;
    std::vector<Batch> m_batches; // those behind the count are spare
    size_t m_count = 0;
};
