#include "ui/framework/popups/EnlargedFrame.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Widget.h"
#include "ui/framework/Bystander.h"

#include <algorithm>

LISTED_COMPONENT(EnlargedFrame);

void EnlargedFrame::Describe(Fields& f)
{
    MEMBERS(f, frame, spareWidth, spareHeight, guest);
    SKIPPED(f, m_height);
}

/// Places the frame at once, so that its buttons are where the player presses them.
void EnlargedFrame::OnActivated()
{
    if (m_height == 0) m_height = frame->Height();
    OnFrame();
}

/// Whether the guest and the frame in its own size fit into the window side by side. Narrow windows have no guests,
/// since there the room is needed to enlarge the popup.
bool EnlargedFrame::HasRoomForGuest() const
{
    const float free = UiRoot::Width() - static_cast<float>(frame->Width() + spareWidth / 2);
    const bool isThere = guest && guest->Object().IsSetActive();
    return isThere && UiRoot::Width() >= Bystander::wideEnough && free >= static_cast<float>(guest->Width());
}

void EnlargedFrame::OnFrame()
{
    constexpr float most = 1.2f;
    const auto width = static_cast<float>(frame->Width());
    const bool hasGuest = HasRoomForGuest();
    const float edge = static_cast<float>(spareWidth) * 0.5f;
    const float besideFrame = hasGuest ? static_cast<float>(guest->Width()) : edge;
    const float fits = std::min((UiRoot::Width() - edge - besideFrame) / width,
                                (UiRoot::Height - static_cast<float>(spareHeight)) / static_cast<float>(m_height));
    const float scale = std::clamp(fits, 1.0f, most);
    if (Object().LocalScale() != Vec3(scale)) Object().SetLocalScale(Vec3(scale));
    if (!guest) return;
    guest->SetEnabled(hasGuest);
    const float inTheMiddle = (UiRoot::Width() - width * scale) * 0.5f;
    const float aside = hasGuest ? std::max(besideFrame - inTheMiddle, 0.0f) : 0.0f;
    const bool isGuestRight = guest->Object().LocalPosition().x > 0.0f; // in languages that are read from the right
    Vec3 place = Object().LocalPosition();
    place.x = isGuestRight ? -aside : aside;
    if (Object().LocalPosition() != place) Object().SetLocalPosition(place);
}
