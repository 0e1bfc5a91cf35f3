// How probable it is, at each health, that a pin or hold is possible.
// At rest: only tests ask this table yet. In the game, chance plays no part: below a certain health, an opponent can
// always be pinned.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/data/DataAsset.h"
#include "fight/kinds/ePinType.h"

#include <string>
#include <vector>

struct PinConditions
{
    std::string index;
    // The lowest and the highest health for which the probability is meant, as parts of the full health.
    float m_minHealth = 0.0f;
    float m_maxHealth = 1.0f;
    float m_probability = 1.0f;

    bool CheckHealthConditions(float health, float probability) const;
    void Describe(Fields& f);
};

struct Pin
{
    std::string m_name; // key of the text with the pin's name
    std::vector<PinConditions> m_pinConditions;
    ePinType m_type = ePinType::None;

    void Describe(Fields& f);
};

class PinCollection final : public DataAsset
{
public:
    OrderedMap<std::string, Pin> m_pinDict;

    static const PinCollection& Current();
    /// Returns the pin with that name; null if there is none.
    const Pin* GetPinWithKey(const std::string& key) const;
    /// Decides at random whether a pin of this type is possible. The probability at this health is that of the table's
    /// first pin of this type.
    bool CheckHealthConditions(ePinType type, float health) const;

    void Describe(Fields& f) override;
};
