// Which characters can help their partners, how they help, and how fast their bars fill again.
#pragma once

#include "fight/abilities/assist/AssistAbility.h"
#include "items/StoreItem.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <vector>

enum class AABarFillRate : int
{
    VERY_SLOW,
    SLOW,
    AVERAGE,
    FAST,
    VERY_FAST,
    MAX
};

/// The actions that fill the bar of an assist card, with which a partner helps from outside the ring.
enum class eAABarFillStatsAction : int
{
    NONE = -1,
    TAP_SUCCESS,
    SWIPE_SUCCESS,
    CHARGE_SUCCESS,
    SPECIAL_SUCCESS,
    SIGNATURE_SUCCESS,
    SUPER_SIGNATURE_SUCCESS,
    BLOCK_SUCCESS,
    PARRY_SUCCESS,
    REVERSE_SUCCESS,
    MAX
};

class AssistAbilityCard : public StoreItem
{
public:
    AssistAbilityCard() : StoreItem(eItemCategory::ASSIST_ABILITY_CARD) {}

    eCharacterNames m_SuperstarName = eCharacterNames::None;
    eRarity m_SuperstarRarity = eRarity::NONE;
    std::vector<AssistAbility> m_AssistAbilityList;
    AABarFillRate m_eAABarFillRate = AABarFillRate::AVERAGE;

    void Describe(Fields& f);
};

class AssistAbilityCardCollection
{
public:
    /// The table in use, which is read at the first call.
    static const AssistAbilityCardCollection& Current();
    static void Reload();
    /// For developers: changes to the card last until the tables are read again. Null for characters who can't help.
    static AssistAbilityCard* ForDevelopers(eCharacterNames name, eRarity rarity);

    /// Returns the character's card; null for characters who can't help.
    const AssistAbilityCard* GetAssistAbilityCard(eCharacterNames name, eRarity rarity) const;

    void Describe(Fields& f);

private:
    std::vector<AssistAbilityCard> m_AssistAbilityCardList;
};

/// How far each action fills the bar of an assist card.
struct AABarFillData
{
    std::vector<float> aaBrFilVal;

    void Describe(Fields& f);
};

class AssistAbilityBarFillData
{
public:
    static const AssistAbilityBarFillData& Current();

    // Returns how much an action of the card's own side fills the bar, in hundredths of the whole bar. The function
    // below does so for the opponents' actions.
    float GetAAFillBarActionData(AABarFillRate rate, eAABarFillStatsAction action) const;
    float GetAAFillBarReactionData(AABarFillRate rate, eAABarFillStatsAction action) const;

    void Describe(Fields& f);

private:
    float Part(const std::vector<AABarFillData>& rates, AABarFillRate rate, eAABarFillStatsAction action) const;

    float aaBarMaxValue = 0.0f; // number of points that fills the bar of the assist ability
    // The points that actions add to the bar of the assist ability, with one entry for each AABarFillRate. The first
    // list is for actions of the card's own side, the second one for those of the opponents.
    std::vector<AABarFillData> m_AAFillBarActionDataList;
    std::vector<AABarFillData> m_AAFillBarReactionDataList;
};
