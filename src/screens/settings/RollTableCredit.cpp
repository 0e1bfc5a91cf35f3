#include "screens/settings/RollTableCredit.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

LISTED_COMPONENT(RollTableCredit);

// seconds for which the list rests at its top, and seconds for which it rests at its end or after the player has moved
// it
static constexpr float secondsAtTop = 1.5f, secondsToRead = 8.0f;

void RollTableCredit::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, speed);
    SKIPPED(f, m_rest);
}

void RollTableCredit::OnActivated() { m_rest = secondsAtTop; }

void RollTableCredit::OnFrame()
{
    auto& list = *Object().GetInChildren<ScrollView>(true);
    const bool wasResting = m_rest > 0.0f;
    m_rest = list.IsDragging() || list.IsMoving() ? secondsToRead : std::max(m_rest - Time::Delta(), 0.0f);
    if (m_rest > 0.0f || !list.CanScroll(false)) return;
    const bool isOver = list.Progress().y >= 1.0f;
    if (isOver) {
        if (wasResting) list.ResetPosition();
        m_rest = wasResting ? secondsAtTop : secondsToRead;
        return;
    }
    list.MoveRelative({0.0f, speed * Time::Delta(), 0.0f});
}
