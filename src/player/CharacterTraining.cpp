#include "player/CharacterTraining.h"

#include "items/tables/ItemTables.h"
#include "player/BalancingRules.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/TrainingMaterials.h"

static ItemInventory& Items() { return PlayerData::Current().m_inventory->m_ItemsInventory; }

static ItemId IdOf(const LevelUpMaterial& weight)
{
    return {eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(weight.m_tier), static_cast<int>(weight.m_color)};
}

CharacterTraining::CharacterTraining(CharacterDetails& character)
    : m_character(character),
      m_next(character.IsRankUpAvailable(true)                                           ? Step::Promote
             : character.IsMaxedOut() || character.IsRankUpAvailable(false) || !Weight() ? Step::None
                                                                                         : Step::Train)
{}

const LevelUpMaterial* CharacterTraining::Weight() const
{
    const LevelUpMaterial* best = nullptr;
    const auto gain = [this](const LevelUpMaterial& weight) { return weight.GetXP(m_character.m_characterColors); };
    for (const LevelUpMaterial& weight : ItemTables::Current().m_LevelUpmaterialCollection) {
        if (Items().Count(IdOf(weight)) == 0) continue;
        const bool isBetter =
            !best || weight.m_tier < best->m_tier || (weight.m_tier == best->m_tier && gain(weight) > gain(*best));
        if (isBetter) best = &weight;
    }
    return best;
}

std::vector<ItemInfo> CharacterTraining::Materials(const CharacterDetails& character)
{
    const auto rank = static_cast<size_t>(character.m_currentRank);
    std::vector<ItemInfo> materials;
    if (rank >= character.m_characterRankList.size()) return materials;
    for (const CharacterRankUp& needed : character.m_characterRankList[rank].GetRankUpReq())
        materials.push_back(ItemInfo::Of(
            eItemCategory::CHAR_RANKUP_MATERIAL, static_cast<int>(needed.m_tier),
            static_cast<int>(Utility::GetRankUpMatFromTrainingType(needed.m_TrnType, character)), needed.m_quantity));
    return materials;
}

std::optional<ItemInfo> CharacterTraining::Missing() const
{
    if (m_next != Step::None || m_character.IsMaxedOut()) return std::nullopt;
    for (const ItemInfo& needed : Materials(m_character))
        if (m_character.IsRankUpAvailable(false) &&
            Items().Count({needed.Item, needed.Subtype1, needed.Subtype2}) < needed.Quantity)
            return needed;
    return ItemInfo::Of(eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1),
                        static_cast<int>(eCharacterColors::TRANSPERENT), 1);
}

int CharacterTraining::Price() const
{
    if (m_next == Step::Promote)
        return m_character.m_characterRankList.at(static_cast<size_t>(m_character.m_currentRank)).GetRankUpCost();
    const LevelUpMaterial* weight = m_next == Step::Train ? Weight() : nullptr;
    if (!weight) return 0;
    const eCharacterColors color = m_character.m_characterColors;
    return BalancingRules::GetCharacterUpgradeCost(weight->m_tier, weight->GetXP(color),
                                                   weight->GetClassBonus(color) > 0);
}

void CharacterTraining::Take(const PlayerWallet::Answer& answer) const
{
    if (m_next == Step::None) return answer(false);
    const auto onPaid = [training = *this, answer](bool isPaid) {
        if (isPaid) training.Do();
        answer(isPaid);
    };
    PlayerData::Current().m_wallet.AttemptDebit(eCurrency::Cash, Price(), "CHARACTER_UPGRADE", onPaid);
}

void CharacterTraining::Do() const
{
    if (m_next == Step::Promote) {
        m_character.CheckAndUpgradeCharacterRank();
    } else if (const LevelUpMaterial* weight = Weight()) {
        Items().Consume(IdOf(*weight));
        m_character.UpgradeLevel(weight->GetXP(m_character.m_characterColors));
    }
    PlayerData::Current().SetTopCharacter(); // it may be him now
    PlayerSaveData::RefreshProfile();
}
