// What makes somebody of the player's stronger: things that he has won give experience, and at the end of each rank
// others lead into the next one. Both cost cash too. Wrestlers and managers train alike.
//
//     const Training training(*titan);
//     training.Train(training.Suggested(), [](bool isPaid) { ... });
//
// It tells how things are when it is made. Whoever it is for must outlive it.
#pragma once

#include "items/ItemId.h"
#include "items/ItemInfo.h"
#include "player/PlayerWallet.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

class CharacterDetails;
class TeamManager;

class Training
{
public:
    using Answer = PlayerWallet::Answer;
    /// One weight or one contract.
    struct Unit
    {
        ItemId id;
        int xp = 0;    // that it gives
        int price = 0; // in cash

        bool operator==(const Unit&) const = default;
    };
    using Units = std::vector<Unit>;

    explicit Training(CharacterDetails& wrestler);
    explicit Training(TeamManager& manager);

    /// The materials that the player has and that still do something here, what suits best first.
    const Units& All() const { return m_units; }
    /// How many he has beyond these, which only a later rank has a use for.
    int Spare() const { return m_spare; }
    /// What to take where the player leaves it to the game: nothing is wasted, and the cash suffices, if that can be.
    Units Suggested() const;
    static int XpOf(const Units& units);
    static int PriceOf(const Units& units);

    /// Experience until this rank has nothing more to teach.
    int Needed() const { return m_needed; }
    bool IsMaxedOut() const { return m_needed == 0 && !m_hasNextRank; }
    /// What the next rank takes.
    const std::vector<ItemInfo>& Materials() const { return m_materials; }
    int PromotionPrice() const { return m_promotionPrice; }
    /// This rank is done, and the player has all materials.
    bool CanPromote() const;
    /// The player has all that the next step takes, cash too.
    bool IsPossible() const;
    /// What the player has too little of for the next step; absent where all is there, or none is left.
    std::optional<ItemInfo> Missing() const;

    /// For the wrestler's next rank; empty at the last one.
    static std::vector<ItemInfo> MaterialsOf(const CharacterDetails& wrestler);

    // Paid, used up and done in one: whatever happens then, the save has all of it or nothing. The answer comes after
    // it, and says whether it was paid.

    void Train(const Units& units, const Answer& answer) const;
    void Promote(const Answer& answer) const;

private:
    /// What has just been done, as it is reported.
    struct Step
    {
        int price = 0;
        const Units* units = nullptr; // null for a promotion
        int materials = 0;            // that a promotion took
        int levelBefore = 0;
    };
    static void Tell(const CharacterDetails& wrestler, const Step& step);
    static void Tell(const TeamManager& manager, int levelBefore, const Step& step);

    void AddUnits(const Unit& unit);
    void PayFor(int price, const std::string& what, std::function<void()> step,
                const PlayerWallet::Condition& stillHolds, const Answer& answer) const;

    Units m_units;
    int m_spare = 0;
    int m_needed = 0;
    std::vector<ItemInfo> m_materials;
    int m_promotionPrice = 0;
    bool m_hasNextRank = false;
    ItemInfo m_simplest; // of what gives experience
    std::string m_who;   // for the books
    std::function<void(int xp)> m_gain;
    std::function<void()> m_rise;
    std::function<void(const Step&)> m_tell;
};
