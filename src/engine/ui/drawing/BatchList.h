// The canvas batches of one draw group, from back to front. Buffers are kept from one frame to the next.
#pragma once

#include "engine/render/Canvas.h"
#include "engine/ui/drawing/ClipArea.h"
#include "engine/ui/drawing/WidgetQuads.h"

#include <vector>

class BatchList
{
public:
    /// Empties the list, and sets the clip and the depth for the quads that are added next.
    void Begin(const ClipArea& clip, int depth);
    /// Adds the quads in front of all earlier ones.
    void Add(const WidgetQuads& quads, float alpha, int layer);
    void Submit() const;

private:
    struct Batch
    {
        CanvasBatch canvas;
        Vec4 bounds{0.0f}; // the rectangle around the batch's quads, in world space
    };
    Batch& Open(const WidgetQuads::Run& run, int layer, Vec4 bounds);

    ClipArea m_clip;
    int m_depth = 0;
    std::vector<Batch> m_batches; // batches beyond the count are unused, and kept so that their memory is reused
    size_t m_count = 0;
};
