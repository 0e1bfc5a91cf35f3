/*
 * Keeps the list of active touch areas, which activation and deactivation update, and tests
 * whether points hit an area.
 */
#include "engine/ui/pointer/TouchArea.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

static std::vector<TouchArea*>& Active()
{
    static auto* active = new std::vector<TouchArea*>;
    return *active;
}
const std::vector<TouchArea*>& TouchArea::All() { return Active(); }

void TouchArea::OnActivated()
{
    Active().push_back(this);
    // Appearing in turn with another button counts as a new meaning.
    if (takesTurns) Renew();
}
void TouchArea::OnDeactivated() { std::erase(Active(), this); }
void TouchArea::Renew() { m_renewedAt = Time::UnscaledNow(); }
void TouchArea::RenewAllIn(const SceneObject& place)
{
    for (TouchArea* area : place.GetAllInChildren<TouchArea>(true)) area->Renew();
}

void TouchArea::Describe(Fields& f)
{
    MEMBERS(f, center, size, keepsSelection, isPassing, takesTurns);
    SKIPPED(f, m_renewedAt);
}

bool TouchArea::Contains(Vec3 worldPoint) const
{
    Vec2 point = Vec2(Object().ToLocal(worldPoint)) - center;
    // Measured from the center, edges included: a width of 100 reaches from -50 to 50.
    return glm::all(glm::lessThanEqual(glm::abs(point), size * 0.5f));
}
