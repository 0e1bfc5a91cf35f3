// All active widgets and draw groups in drawing order, and the batches made from them. Internal to the widgets.
#pragma once

class Widget;

class DrawList
{
public:
    static void Add(Widget& widget);
    static void Remove(Widget& widget);
    /// Call this when depths, clips or the tree have changed.
    static void MarkOrderChanged();
    /// Lets all widgets be drawn anew. Call this after atlases were added or removed, since sprites may have moved.
    static void MarkAllChanged();

    /// Called before each frame is drawn: anchored widgets follow their targets, and if anything visible has changed,
    /// the canvas gets new batches. If `isDrawn` is false, only the anchors are updated.
    static void Update(bool isDrawn);
    /// Forgets all widgets and batches, and releases their textures.
    static void Clear();

private:
    static bool Refresh(Widget& widget);
    static bool FindChanges();
    static void MakeBatches();
};
