// The player's talents: choosing them, giving them back, and their effects on the player's fighters. In a match between
// two devices, seat 2 is the other player.
#pragma once

#include "engine/base/Event.h"
#include "roster/kinds/eTalentNotification.h"
#include "roster/talents/PlayerTalentData.h"

#include <functional>
#include <optional>

class TalentTreeManager
{
public:
    /// The game manager's talents; if no game runs, an empty set.
    static TalentTreeManager& Current();

    PlayerTalentData m_PlayerTalentData;
    /// Raised when the player's points or talents have changed, and with them the numbers of the player's wrestlers.
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    // --- Choosing talents and giving them back

    void AddTalentPoints(int points);
    /// Chooses the talent in that tier, or raises its level. False, without any cost, if the tier before has no talent,
    /// this tier has another one, the points don't suffice, or the level can't rise so far.
    bool UpgradeTalent(eTalentType talent, int tier, int levels);
    int GetTalentPointsInvestedInCategory(eTalentCategoryType category) const;
    int GetLifetimeTalentPointsReceived() const;
    int GetResetCostPerCategory(eTalentCategoryType category) const;
    /// Gives back all points of a category. `pay` gets the currency and the amount, and returns whether the player has
    /// paid.
    bool ResetTalentTreeByCategory(eTalentCategoryType category, const std::function<bool(int, int)>& pay);

    /// The talents of both players in a match between two devices, by seat. While they are set, the talents that this
    /// device's player owns don't count.
    struct MatchTalent
    {
        eTalentType type = eTalentType::NONE;
        std::vector<float> params; // the talent's parameters, as fractions
        float seconds = 0.0f;
    };
    static inline auto& ofMatch = *new std::optional<std::array<std::vector<MatchTalent>, 2>>;

    // --- Effects of talents. There are none if the rules of a match ignore talents.

    static bool SeatActive(int seat);
    bool isTalentOwned(eTalentType type, int seat = 1) const;
    /// Adds up the parameter with this index of all talents of that type, as a fraction: 0.1 is 10 percent. `seat` is 1
    /// for the player, and 2 for the other player in a match between two devices.
    float GetTalentParamValue(eTalentType type, int index = 0, int seat = 1) const;
    float GetTalentDuration(eTalentType type, int seat = 1) const;
    /// Returns `value` raised by the fraction that GetTalentParamValue returns, or lowered by it if `shouldSubtract` is
    /// set.
    float GetTalentStatBoosts(float value, eTalentType type, bool shouldSubtract, int index = 0, int seat = 1) const;

    // Each of these functions returns the part that talents add to one of a fighter's numbers.
    float GetAttackRateModifierFromTalents() const;
    float GetHealthModifierFromTalents(int seat = 1) const;
    float GetCritRateModifierFromTalents(int seat = 1) const;
    float GetCritDamageModifierFromTalents(int seat = 1) const;
    float GetBlockRateModifierFromTalents(int seat = 1) const;

private:
    /// A talent with an effect in the current fight. It is from the player's tree, or the other player's device has
    /// reported it.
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
