#include "engine/render/lights/Atmosphere.h"

#include "engine/base/Fields.h"

#include <vector>

static std::vector<Atmosphere*>& Active()
{
    static auto* active = new std::vector<Atmosphere*>;
    return *active;
}

void Atmosphere::Describe(Fields& f)
{
    MEMBERS(f, above, below, rim, haze, hazeStart, hazeEnd, thickestHaze, exposure);
}

void Atmosphere::OnActivated() { Active().push_back(this); }
void Atmosphere::OnDeactivated() { std::erase(Active(), this); }
const Atmosphere* Atmosphere::Current() { return Active().empty() ? nullptr : Active().back(); }
