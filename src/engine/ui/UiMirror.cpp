#include "engine/ui/UiMirror.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Widget.h"

static Vec3 Scale() { return {UiMirror::IsOn() ? -1.0f : 1.0f, 1.0f, 1.0f}; }

bool UiMirror::IsOn() { return Texts::IsRightToLeft(); }

/// Whether the object is seen mirrored. This works even while it has no width, such as during an opening animation.
bool UiMirror::Turns(const SceneObject& object)
{
    bool isTurned = false;
    for (const SceneObject* at = &object; at; at = at->Parent())
        if (const Vec3 scale = at->LocalScale(); scale.x * scale.y * scale.z < 0.0f) isTurned = !isTurned;
    return isTurned;
}

void UiMirror::Describe(Fields& f) { SKIPPED(f, m_language); }

void UiMirror::OnCreated()
{
    UpdateForLanguage();
    m_language = Texts::Changed().Connect([this] { UpdateForLanguage(); });
}

/// Mirrors the screen, or turns it back, by its object's scale, which doesn't affect the camera on the same object.
/// Then all widgets are drawn again, hidden ones when they show.
void UiMirror::UpdateForLanguage()
{
    Object().SetLocalScale(Scale());
    for (Widget* widget : Object().GetAllInChildren<Widget>(true)) widget->MarkChanged();
}

void KeepsSides::Describe(Fields& f) { SKIPPED(f, m_language); }

void KeepsSides::OnCreated()
{
    const auto follow = [this] { Object().SetLocalScale(Scale()); };
    follow();
    m_language = Texts::Changed().Connect(follow);
}
