// The player's talents: what he takes and gives back, and what they do for his fighters. In a match between devices,
// seat 2 is the other player's.
#pragma once

#include "engine/base/Event.h"
#include "roster/kinds/eTalentNotification.h"
#include "roster/talents/PlayerTalentData.h"

#include <functional>
#include <optional>

class TalentTreeManager
{
public:
    /// The game manager's; one without any talents, without a game around.
    static TalentTreeManager& Current();

    PlayerTalentData m_PlayerTalentData;
    /// The player's points or talents are others now: his characters' numbers, too.
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    // --- Taking and giving back

    void AddTalentPoints(int points);
    /// Takes that talent of the tier, or raises it. False, and nothing is paid, where the tier before has none, the
    /// tier has another one, the points don't suffice or it can't rise so far.
    bool UpgradeTalent(eTalentType talent, int tier, int levels);
    int GetTalentPointsInvestedInCategory(eTalentCategoryType category) const;
    int GetLifetimeTalentPointsReceived() const;
    int GetResetCostPerCategory(eTalentCategoryType category) const;
    /// Gives back all points of a category. The function takes the currency and the amount, and says whether that was
    /// paid.
    bool ResetTalentTreeByCategory(eTalentCategoryType category, const std::function<bool(int, int)>& pay);

    /// Of both players of a match between two devices, by seat: then nothing counts that this device's player owns.
    struct MatchTalent
    {
        eTalentType type = eTalentType::NONE;
        std::vector<float> params; // as fractions
        float seconds = 0.0f;
    };
    static inline auto& ofMatch = *new std::optional<std::array<std::vector<MatchTalent>, 2>>;

    // --- What they do. Nothing where the rules of a match ignore them.

    static bool SeatActive(int seat);
    bool isTalentOwned(eTalentType type, int seat = 1) const;
    /// Of all talents of that type together, as a fraction.
    float GetTalentParamValue(eTalentType type, int index = 0, int seat = 1) const;
    float GetTalentDuration(eTalentType type, int seat = 1) const;
    /// The value with the talent's part of it added, or taken away.
    float GetTalentStatBoosts(float value, eTalentType type, bool shouldSubtract, int index = 0, int seat = 1) const;

    // Parts of a fighter's numbers.
    float GetAttackRateModifierFromTalents() const;
    float GetHealthModifierFromTalents(int seat = 1) const;
    float GetCritRateModifierFromTalents(int seat = 1) const;
    float GetCritDamageModifierFromTalents(int seat = 1) const;
    float GetBlockRateModifierFromTalents(int seat = 1) const;

private:
    /// One that counts: from the player's tree, or told by its owner's device.
    struct Owned
    {
        const struct TalentBase* talent = nullptr;
        int level = 0;
        const MatchTalent* told = nullptr;

        float Param(int index) const;
        float Seconds() const;
    };
    void ForEachOwned(eTalentType type, int seat, const std::function<void(const Owned&)>& use) const;
    void Changed();
};
