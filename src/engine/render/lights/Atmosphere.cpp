#include "engine/render/lights/Atmosphere.h"

#include "engine/base/Fields.h"

#include <vector>

static std::vector<Atmosphere*>& Atmospheres()
{
    static auto* active = new std::vector<Atmosphere*>;
    return *active;
}

void Atmosphere::Describe(Fields& f)
{
    MEMBERS(f, above, below, rim, front, left, right, haze, hazeStart, hazeEnd, thickestHaze, exposure);
}

void Atmosphere::OnActivated() { Atmospheres().push_back(this); }
void Atmosphere::OnDeactivated() { std::erase(Atmospheres(), this); }
const Atmosphere* Atmosphere::Current() { return Atmospheres().empty() ? nullptr : Atmospheres().back(); }
