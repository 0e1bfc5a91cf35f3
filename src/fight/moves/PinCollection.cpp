/*
 * Looks up pins by key and decides by a random draw whether a pin of a given type is possible at a
 * given health.
 */
#include "fight/moves/PinCollection.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/OfPackages.h"

#include <algorithm>

const PinCollection& PinCollection::Current()
{
    return PackagedRecord<PinCollection>("10_PinCollection/PinCollection");
}

const Pin* PinCollection::GetPinWithKey(const std::string& key) const
{
    const auto found = m_pinDict.find(key);
    return found == m_pinDict.end() ? nullptr : &found->second;
}

bool PinCollection::CheckHealthConditions(ePinType type, float health) const
{
    // Drawn before the search, so each call uses up one random number even if no pin has this
    // type. All conditions share the draw: where two with probabilities 0.3 and 0.6 overlap, the
    // chance is 0.6.
    const float drawn = Random::Range(0.0f, 1.0f);
    const auto pin = std::ranges::find_if(m_pinDict, [&](const auto& entry) { return entry.second.m_type == type; });
    return pin != m_pinDict.end() && std::ranges::any_of(pin->second.m_pinConditions, [&](const auto& condition) {
               return condition.CheckHealthConditions(health, drawn);
           });
}

bool PinConditions::CheckHealthConditions(float health, float probability) const
{
    return health >= m_minHealth && health <= m_maxHealth && probability <= m_probability;
}

void PinConditions::Describe(Fields& f) { MEMBERS(f, index, m_minHealth, m_maxHealth, m_probability); }
void Pin::Describe(Fields& f) { MEMBERS(f, m_name, m_pinConditions, m_type); }
void PinCollection::Describe(Fields& f) { MEMBERS(f, m_pinDict); }
