/*
 * Works out what a wrestler or manager needs to finish the current rank and reach the next one,
 * and carries out those steps for cash. The two constructors hide the differences between both
 * kinds behind three callbacks: gain experience, rise in rank, and report. Everything after them
 * works on the same lists of units and materials. Train and Promote hand their step to PayFor,
 * which runs it only if the wallet confirms the payment. Needed experience and usable units are
 * fixed at creation, while item counts and cash are looked up again, so a new object is needed
 * after each step.
 */
#include "player/Training.h"

#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/BalancingRules.h"
#include "player/COwnedCharacter.h"
#include "player/GameStatsEvents.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/TrainingMaterials.h"
#include "roster/managers/TeamManager.h"
#include "services/analytics/Reports.h"

#include <algorithm>
#include <climits>
#include <numeric>

static ItemInventory& Items() { return PlayerData::Current().m_inventory->m_ItemsInventory; }

// --- Wrestlers and managers

std::vector<ItemInfo> Training::MaterialsOf(const CharacterDetails& wrestler)
{
    std::vector<ItemInfo> materials;
    if (wrestler.m_currentRank >= wrestler.MaxRank()) return materials;
    // The entry of the current rank lists what leads to the next one. At the last rank there is
    // nothing to list, hence the return above.
    const CharacterRank& rank = wrestler.m_characterRankList.at(static_cast<size_t>(wrestler.m_currentRank));
    for (const CharacterRankUp& needed : rank.GetRankUpReq())
        materials.push_back(ItemInfo::Of(
            eItemCategory::CHAR_RANKUP_MATERIAL, static_cast<int>(needed.m_tier),
            static_cast<int>(Utility::GetRankUpMatFromTrainingType(needed.m_TrnType, wrestler)), needed.m_quantity));
    return materials;
}

Training::Training(CharacterDetails& wrestler)
    : m_hasNextRank(wrestler.m_currentRank < wrestler.MaxRank()),
      m_simplest(ItemInfo::Of(eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1),
                              static_cast<int>(eCharacterColors::TRANSPERENT), 1)),
      m_who(wrestler.GetCharacterKey()), m_gain([&wrestler](int xp) { wrestler.UpgradeLevel(xp); }),
      m_rise([&wrestler] { wrestler.CheckAndUpgradeCharacterRank(); }),
      m_tell([&wrestler](const Step& step) { ReportStep(wrestler, step); })
{
    // Without ranks, the lists stay empty and the needed experience stays 0, so there is nothing
    // to train with.
    if (!wrestler.HasRanksAndLevels()) return;
    const CharacterRank& rank = wrestler.m_characterRankList.at(static_cast<size_t>(wrestler.m_currentRank));
    // Has to be set before AddUnits, which uses it to limit the number of units.
    m_needed = std::max(wrestler.GetRequiredXPToLevelFromCurrent(rank.MaxLevel()), 0);
    m_promotionPrice = std::max(rank.GetRankUpCost(), 1);
    m_materials = MaterialsOf(wrestler);

    const eCharacterColors own = wrestler.m_characterColors;
    std::vector<const LevelUpMaterial*> fitting;
    for (const LevelUpMaterial& weight : ItemTables::Current().m_LevelUpmaterialCollection)
        if (weight.m_color == own || weight.m_color == eCharacterColors::TRANSPERENT) fitting.push_back(&weight);
    // Materials of the wrestler's own color come first, then the higher tier: an own one of tier 1
    // stands before a TRANSPERENT one of tier 3. SuggestedUnits goes through the units in this
    // order.
    std::ranges::stable_sort(fitting, [own](const LevelUpMaterial* a, const LevelUpMaterial* b) {
        return std::pair(a->m_color == own, a->m_tier) > std::pair(b->m_color == own, b->m_tier);
    });
    for (const LevelUpMaterial* weight : fitting) {
        const int xp = weight->GetXP(own);
        const bool isOwn = weight->GetClassBonus(own) > 0;
        AddUnits({.id = {eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(weight->m_tier),
                         static_cast<int>(weight->m_color)},
                  .xp = xp,
                  .price = BalancingRules::GetCharacterUpgradeCost(weight->m_tier, xp, isOwn)});
    }
}

static int CardsOf(eMgrRankUpTier kind)
{
    return Items().Count({eItemCategory::MGR_RANKUP_CARDS, static_cast<int>(kind)});
}

// Passed to the manager's rank-up together with CardsOf, so the manager's code can count and use
// up cards without knowing the inventory.
static void ConsumeCards(const ManagerRankUp& needed)
{
    for (int i = 0; i < needed.m_quantity; ++i)
        Items().Consume({eItemCategory::MGR_RANKUP_CARDS, static_cast<int>(needed.m_tier)});
}

Training::Training(TeamManager& manager)
    : m_hasNextRank(manager.m_currentRank < manager.MaxRank()),
      m_simplest(
          ItemInfo::Of(eItemCategory::MGR_CONTRACT_MATERIAL, static_cast<int>(eMgrContractMatTier::CONTRACT_L), 0, 1)),
      m_who(manager.GetManagerKey()), m_gain([&manager](int xp) { manager.UpgradeLevel(xp); }),
      m_rise([&manager] { manager.CheckAndUpgradeCharacterRank(CardsOf, ConsumeCards); }),
      m_tell([&manager, level = manager.m_currentLevel](const Step& step) { ReportStep(manager, level, step); })
{
    if (manager.m_managerRankList.empty()) return;
    const ManagerRank& rank = manager.m_managerRankList.at(static_cast<size_t>(manager.m_currentRank));
    m_needed = std::max(manager.GetRequiredXPToLevelFromCurrent(rank.MaxLevel()), 0);
    m_promotionPrice = std::max(rank.m_rankUpCost, 1);
    // The requirements are a pointer that is followed only if there is a next rank.
    if (m_hasNextRank)
        for (const ManagerRankUp& needed : *rank.m_mgrRrankUpReq)
            m_materials.push_back(
                ItemInfo::Of(eItemCategory::MGR_RANKUP_CARDS, static_cast<int>(needed.m_tier), 0, needed.m_quantity));
    for (const MgrContractMaterial& contract : ItemTables::Current().m_MgrContractMaterialCollection)
        AddUnits({.id = {eItemCategory::MGR_CONTRACT_MATERIAL, static_cast<int>(contract.m_eMgrContractMatTier)},
                  .xp = contract.m_xp,
                  .price = BalancingRules::GetManagerUpgradeCost(contract.m_eMgrContractMatTier, contract.m_xp)});
}

/// Adds the player's materials of this kind, but no more than complete the current rank.
void Training::AddUnits(const Unit& unit)
{
    // Also keeps the division below from dividing by zero.
    if (unit.xp <= 0) return;
    // Rounds the division up: with 250 experience missing and 100 per unit, (250 + 99) / 100 gives
    // 3. Of 5 owned, 3 are listed and 2 are spare. The limit holds for each kind separately, so
    // all kinds together may exceed the need.
    const int own = std::max(Items().Count(unit.id), 0), useful = std::min(own, (m_needed + unit.xp - 1) / unit.xp);
    m_units.insert(m_units.end(), static_cast<size_t>(useful), unit);
    m_spare += own - useful;
}

// --- Possible steps

int Training::XpOf(const Units& units)
{
    return std::accumulate(units.begin(), units.end(), 0, [](int sum, const Unit& unit) { return sum + unit.xp; });
}
int Training::PriceOf(const Units& units)
{
    return std::accumulate(units.begin(), units.end(), 0, [](int sum, const Unit& unit) { return sum + unit.price; });
}

// Goes through the units once and skips those that would waste experience or cost too much. If 250
// is missing and the units give 100, 100, 100 and 50, it takes two of 100, passes over the third
// and adds the 50.
Training::Units Training::SuggestedUnits() const
{
    Units chosen;
    int64_t needed = m_needed, cash = PlayerData::Current().m_wallet.Cash();
    for (const Unit& unit : m_units) {
        if (unit.xp > needed || unit.price > cash) continue;
        chosen.push_back(unit);
        needed -= unit.xp;
        cash -= unit.price;
    }
    // If nothing fits, for example when 30 is missing and each unit gives 100, the cheapest unit
    // is suggested. It may cost more than the player has, which is why IsPossible compares the
    // price again.
    if (chosen.empty() && !m_units.empty()) chosen.push_back(*std::ranges::min_element(m_units, {}, &Unit::price));
    return chosen;
}

bool Training::CanPromote() const { return m_needed == 0 && m_hasNextRank && !MissingItem(); }

bool Training::IsPossible() const
{
    const int64_t cash = PlayerData::Current().m_wallet.Cash();
    return CanPromote() ? m_promotionPrice <= cash : !m_units.empty() && PriceOf(SuggestedUnits()) <= cash;
}

std::optional<ItemInfo> Training::MissingItem() const
{
    // While the rank is incomplete, only training material can be missing, and one usable unit is
    // enough. The materials for promotion matter from the moment the needed experience is 0.
    if (m_needed > 0) return m_units.empty() ? std::optional(m_simplest) : std::nullopt;
    for (const ItemInfo& needed : m_materials)
        if (Items().Count(needed.Id()) < needed.Quantity) return needed;
    return std::nullopt;
}

// Promotion materials count even while experience is still missing.
bool Training::Needs(const ItemId& material) const
{
    return std::ranges::count(m_units, material, &Unit::id) > 0 ||
           std::ranges::count(m_materials, material, &ItemInfo::Id) > 0;
}

CharacterDetails* Training::BestWrestlerWho(const std::function<bool(CharacterDetails&)>& fits)
{
    CharacterDetails* best = nullptr;
    // Candidates come best rated first, so the first who can take a step at once is the best of
    // that kind. Otherwise the first who fits is returned.
    for (const auto& owned : PlayerData::Current().GetTopCharacters(INT_MAX)) {
        CharacterDetails& who = *owned->m_character;
        if (!fits(who)) continue;
        if (Training(who).IsPossible()) return &who;
        if (!best) best = &who;
    }
    return best;
}

// --- Training and promotion

void Training::PayFor(int price, const std::string& what, std::function<void()> step,
                      const PlayerWallet::Condition& stillHolds, const Answer& answer) const
{
    // The step runs first, so that the save and the statistics see the new state, and the answer
    // comes last, whether paid or not. The lambda owns copies of both functions and doesn't need
    // this Training to exist any longer.
    const auto onPaid = [step = std::move(step), answer](bool isPaid) {
        if (isPaid) {
            step();
            PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
            PlayerSaveData::RefreshProfile();
            GameStatsEvents::RecordHighestRating();
            GameStatsEvents::RecordTotalBaseRating();
        }
        answer(isPaid);
    };
    PlayerData::Current().m_wallet.AttemptDebit(eCurrency::Cash, price, m_who + what, onPaid, stillHolds);
}

/// Adds training to the player's general progress, by which two saves are compared.
static void CountAsProgress(float amount)
{
    // Without a running game, the progress isn't counted. A promotion counts twice as much as a
    // training, 1 against 0.5, regardless of the number of materials.
    if (GameManager* game = GameManager::m_instance) game->UpdateProgression(eItemCategory::MAX, 0, amount);
}

void Training::ReportStep(const CharacterDetails& wrestler, const Step& step)
{
    // The missing unit list marks a promotion. Reports are sent after the step, so the rank or
    // level here is the one just reached.
    const bool isRankUp = !step.units;
    Reports::Record("OnZaruveroze_Info", {{"who", wrestler}, {"section", isRankUp ? "RankUp" : "LevelUp"}});
    Reports::Record("OnSuperStarUpgrade",
                    {{"who", wrestler},
                     {"rankUp", isRankUp},
                     {"materials", isRankUp ? step.materials : static_cast<int>(step.units->size())},
                     {"xp", isRankUp ? "" : std::to_string(XpOf(*step.units))},
                     {"step", isRankUp ? wrestler.m_currentRank : wrestler.m_currentLevel},
                     {"cash", step.price}});
    Reports::Record("OnTopZaruvEroze");
}

void Training::ReportStep(const TeamManager& manager, int levelBefore, const Step& step)
{
    if (!step.units)
        return Reports::Record(
            "ManagerRankUpgrade",
            {{"who", manager}, {"rank", manager.m_currentRank}, {"cards", step.materials}, {"cash", step.price}});
    Reports::Record("ManagerLevelUpgrade",
                    {{"who", manager}, {"before", levelBefore}, {"contracts", *step.units}, {"cash", step.price}});
}

/// Whether the player still has these materials, since some may have been used in the meantime.
static bool HasUnits(const Training::Units& units)
{
    // The list holds one entry per piece, so three equal units require at least three in the
    // inventory, not just one.
    return std::ranges::all_of(units, [&](const Training::Unit& unit) {
        return Items().Count(unit.id) >= std::ranges::count(units, unit.id, &Training::Unit::id);
    });
}

void Training::Train(const Units& units, const Answer& answer) const
{
    // An empty selection or a complete rank is answered with false before the wallet is asked.
    if (units.empty() || m_needed == 0) return answer(false);
    // Captures copies, as the step may outlive the caller's list. The report gets a pointer to the
    // lambda's own copy, which is valid only during the call.
    const auto step = [units, gain = m_gain, tell = m_tell] {
        for (const Unit& unit : units) Items().Consume(unit.id);
        gain(XpOf(units));
        CountAsProgress(0.5f);
        tell({.price = PriceOf(units), .units = &units});
    };
    PayFor(PriceOf(units), "_LevelUp", step, [units] { return HasUnits(units); }, answer);
}

void Training::Promote(const Answer& answer) const
{
    int materials = 0;
    // Adds up pieces, not kinds: 3 of one material and 2 of another are reported as 5.
    for (const ItemInfo& needed : m_materials) materials += needed.Quantity;
    // Consumes no materials itself, unlike the step in Train; for managers, m_rise does this
    // through ConsumeCards.
    const auto step = [rise = m_rise, tell = m_tell, told = Step{.price = m_promotionPrice, .materials = materials}] {
        rise();
        CountAsProgress(1.0f);
        tell(told);
    };
    // The condition keeps a copy of the whole object. Its needed experience is the one from
    // creation, but CanPromote counts the materials in the inventory anew, so a promotion is
    // refused if some were used in the meantime.
    PayFor(m_promotionPrice, "_RankUp", step, [training = *this] { return training.CanPromote(); }, answer);
}
