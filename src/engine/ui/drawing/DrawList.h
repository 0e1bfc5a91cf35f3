// Every active widget and draw group in drawing order, and the batches made of them. Internal to the widgets.
#pragma once

class Widget;

class DrawList
{
public:
    static void Add(Widget& widget);
    static void Remove(Widget& widget);
    /// Depths, clips or the tree have changed.
    static void MarkOrderChanged();
    /// All are filled anew: atlases came or went.
    static void MarkAllChanged();

    /// Before each frame is drawn: anchored widgets follow their targets, and when anything that shows has changed, the
    /// canvas gets new batches. Without drawing only the anchors move.
    static void Update(bool isDrawn);
    /// Drops what it keeps, textures included.
    static void Clear();

private:
    static bool HasChanged(Widget& widget);
    static bool FindChanges();
    static void MakeBatches();
};
