#include "ui/framework/popups/EnlargedFrame.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Widget.h"

#include <algorithm>

LISTED_COMPONENT(EnlargedFrame);

void EnlargedFrame::Describe(Fields& f)
{
    MEMBERS(f, frame, spareWidth, spareHeight);
    SKIPPED(f, m_width, m_height);
}

void EnlargedFrame::OnStarted()
{
    m_width = frame->Width();
    m_height = frame->Height();
}

void EnlargedFrame::OnFrame()
{
    constexpr float most = 1.2f;
    const float fits = std::min((UiRoot::Width() - static_cast<float>(spareWidth)) / static_cast<float>(m_width),
                                (UiRoot::Height - static_cast<float>(spareHeight)) / static_cast<float>(m_height));
    const Vec3 scale(std::clamp(fits, 1.0f, most));
    if (Object().LocalScale() != scale) Object().SetLocalScale(scale);
}
