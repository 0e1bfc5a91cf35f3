// Training of a wrestler or team manager. Materials give experience; at the end of each rank, other materials lead to
// the next one. Both also cost cash.
//
//     const Training training(*titan);
//     training.Train(training.Suggested(), [](bool isPaid) { ... });
//
// The object describes the state at its creation. The wrestler or manager must outlive it.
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
    /// One material for training: a weight to lift for wrestlers, a contract for managers.
    struct Unit
    {
        ItemId id;
        int xp = 0;    // experience that the material gives
        int price = 0; // cash that the training with this material costs

        bool operator==(const Unit&) const = default;
    };
    using Units = std::vector<Unit>;

    explicit Training(CharacterDetails& wrestler);
    explicit Training(TeamManager& manager);

    /// Returns the player's materials that are useful now, the most suitable first.
    const Units& All() const { return m_units; }
    /// Returns the number of further materials that the player has, which can only be used at later ranks.
    int UnitsForLaterRanks() const { return m_spare; }
    /// Returns a selection for players who leave it to the game. If possible, it wastes nothing and the player's cash
    /// suffices.
    Units SuggestedUnits() const;
    static int XpOf(const Units& units);
    static int PriceOf(const Units& units);

    /// Returns the experience that is missing until the end of this rank.
    int Needed() const { return m_needed; }
    bool IsMaxedOut() const { return m_needed == 0 && !m_hasNextRank; }
    /// Returns the materials that the next rank needs.
    const std::vector<ItemInfo>& Materials() const { return m_materials; }
    int PromotionPrice() const { return m_promotionPrice; }
    /// Whether the wrestler or manager can be promoted: the rank is complete, and the player has all materials for the
    /// next one.
    bool CanPromote() const;
    /// Whether the player has everything for the next training or promotion, including cash.
    bool IsPossible() const;
    /// Returns an item that the player lacks for the next training or promotion; absent if nothing is missing, or if
    /// the last rank is complete.
    std::optional<ItemInfo> MissingItem() const;

    /// Whether the material is useful now, for the training or for the promotion after it.
    bool Needs(const ItemId& material) const;

    /// Returns the player's best wrestler who fits, if possible one who can be trained or promoted at once. Null if
    /// nobody fits.
    static CharacterDetails* BestWrestlerWho(const std::function<bool(CharacterDetails&)>& fits);
    /// Returns the materials for the wrestler's next rank; empty at the last one.
    static std::vector<ItemInfo> MaterialsOf(const CharacterDetails& wrestler);

    // Trains with these materials. Payment, materials and progress change at the same moment, so that the save has all
    // of it or nothing. `answer` is called afterwards and tells whether the player has paid.

    void Train(const Units& units, const Answer& answer) const;
    void Promote(const Answer& answer) const;

private:
    /// A finished training or promotion, for reports.
    struct Step
    {
        int price = 0;
        const Units* units = nullptr; // the materials that gave experience; null for a promotion
        int materials = 0;            // number of materials that a promotion has used
        int levelBefore = 0;
    };
    static void ReportStep(const CharacterDetails& wrestler, const Step& step);
    static void ReportStep(const TeamManager& manager, int levelBefore, const Step& step);

    void AddUnits(const Unit& unit);
    void PayFor(int price, const std::string& what, std::function<void()> step,
                const PlayerWallet::Condition& stillHolds, const Answer& answer) const;

    Units m_units;
    int m_spare = 0;
    int m_needed = 0;
    std::vector<ItemInfo> m_materials;
    int m_promotionPrice = 0;
    bool m_hasNextRank = false;
    ItemInfo m_simplest; // the simplest material that gives experience
    std::string m_who;   // name of the wrestler or manager in reports
    std::function<void(int xp)> m_gain;
    std::function<void()> m_rise;
    std::function<void(const Step&)> m_tell;
};
