// A few rows in a scroll view that serve a list of any length: one that leaves the window comes back at the other end,
// and its owner fills it anew. UIListWrap and UIGridWrap say how the rows lie.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class ScrollView;
class UIScrollBarWrap;

class WrappingRows : public Component
{
public:
    Ref<ScrollView> scrollView;     // the one around it, unless the layout names another
    Ref<UIScrollBarWrap> scrollbar; // shows what part of the whole list is in the window
    bool hideInactive = false;      // inactive children are no rows

    void Describe(Fields& f) override;
    void OnDestroyed() override;

    /// How far the list can scroll. Units.
    float GetScrollTotal() const { return scrollTotal; }

protected:
    /// False in a scroll view that goes both ways or is moved by code.
    bool CacheScrollView();
    bool IsHorizontal() const { return mHorizontal; }
    /// The children by their names, without an incomplete last row.
    void GatherPool(size_t ignored, int perLine);
    /// After the pool was laid out. From row to row it goes so many units along the scroll view's axis.
    void ServeRows(int count, float step);
    void Follow();
    /// The row's first child by its place in the pool, and what it shows now.
    virtual void UpdateItem(int index, int indexReal) = 0;

    std::vector<Ref<SceneObject>> mChildren; // the pool
    float scrollSize = 0.0f;
    float scrollTotal = 0.0f;

private:
    void WrapContent();

    bool mHorizontal = false;
    int m_perLine = 1;
    int m_rowCount = 0; // of the whole list
    float m_step = 0.0f;
    float m_origin = 0.0f; // where the first row lies
    Connection m_moved;
};
