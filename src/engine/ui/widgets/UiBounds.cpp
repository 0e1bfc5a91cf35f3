#include "engine/ui/widgets/UiBounds.h"

#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/widgets/Widget.h"

namespace {

struct Extent
{
    Vec2 low{1e9f};
    Vec2 high{-1e9f};

    void Add(const Mat4& transform, Vec4 bounds)
    {
        for (Vec2 corner :
             {Vec2(bounds.x, bounds.y), Vec2(bounds.x, bounds.w), Vec2(bounds.z, bounds.y), Vec2(bounds.z, bounds.w)}) {
            Vec2 point(transform * Vec4(corner, 0.0f, 1.0f));
            low = glm::min(low, point);
            high = glm::max(high, point);
        }
    }
    void AddTree(const Mat4& parentTransform, const SceneObject& object)
    {
        if (!object.IsSetActive()) return;
        Mat4 transform = parentTransform * ToMatrix(object.LocalPose());
        auto* group = object.Get<DrawGroup>();
        // Of a scroll view, only the window counts, since its content moves behind that.
        if (group && group->IsClipping()) return Add(transform, group->ClipBounds());
        if (auto* widget = object.Get<Widget>()) Add(transform, widget->LocalBounds());
        AddChildren(transform, object);
    }
    void AddChildren(const Mat4& transform, const SceneObject& object)
    {
        for (int i = 0; i < object.ChildCount(); ++i) AddTree(transform, object.Child(i));
    }
    Vec4 Bounds() const { return low.x > high.x ? Vec4(0.0f) : Vec4(low, high); }
};

}

Vec4 UiBounds::InParent(const SceneObject& object)
{
    Extent extent;
    extent.AddTree(Mat4(1.0f), object);
    return extent.Bounds();
}

Vec4 UiBounds::OfChildren(const SceneObject& object)
{
    Extent extent;
    extent.AddChildren(Mat4(1.0f), object);
    return extent.Bounds();
}
