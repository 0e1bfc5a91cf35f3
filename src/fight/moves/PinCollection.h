// The probability of each pin and hold by health.
// At rest: only tests ask this table yet, since the fighter's health alone decides whether a pin is possible.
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
    /// Decides at random whether a pin of this type is possible, with the probability that the first such pin has at
    /// this health.
    bool CheckHealthConditions(ePinType type, float health) const;

    void Describe(Fields& f) override;
};
