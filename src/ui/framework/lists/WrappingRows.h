// A few rows in a scroll view that show a list of any length: a row that leaves the window comes back at the other end,
// and the owner fills it again. UIListWrap and UIGridWrap arrange the rows.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class ScrollView;
class UIScrollBarWrap;

class WrappingRows : public Component
{
public:
    Ref<ScrollView> scrollView;     // the scroll view that contains the list, unless the layout names another one
    Ref<UIScrollBarWrap> scrollbar; // shows which part of the list is visible
    bool hideInactive = false;      // whether inactive children aren't counted as rows

    void Describe(Fields& f) override;
    void OnDestroyed() override;

    /// How far the list can be scrolled, in units.
    float GetScrollTotal() const { return scrollTotal; }

protected:
    /// Finds the scroll view. False if it scrolls in both directions, or is moved by code.
    bool CacheScrollView();
    bool IsHorizontal() const { return mHorizontal; }
    /// Collects the children that show the rows, sorted by their names, without the first `ignored` ones and without an
    /// incomplete last row.
    void GatherPool(size_t ignored, int perLine);
    /// Must be called after the children were arranged. `count`: number of rows in the whole list; `step`: distance
    /// from row to row along the scroll view's axis, in units.
    void ServeRows(int count, float step);
    void FollowScrolling();
    /// Fills a row. `index`: the row's first child among the list's objects; `indexReal`: what the row must show now.
    virtual void UpdateItem(int index, int indexReal) = 0;

    std::vector<Ref<SceneObject>> mChildren; // the objects that show the list's entries in turn
    float scrollSize = 0.0f;
    float scrollTotal = 0.0f;

private:
    void WrapContent();

    bool mHorizontal = false;
    int m_perLine = 1;
    int m_rowCount = 0; // number of rows in the whole list
    float m_step = 0.0f;
    float m_origin = 0.0f; // position of the first row along the scroll view's axis, in units
    Connection m_moved;
};
