#include "fight/abilities/assist/AssistAbilityCard.h"

#include "engine/base/Fields.h"
#include "roster/DataTables.h"

#include <algorithm>
#include <cmath>

template <class Table> static Table*& TheGames()
{
    static Table* table = nullptr;
    return table;
}

template <class Table> static Table& Read(const char* file)
{
    Table*& table = TheGames<Table>();
    if (!table) table = new Table(DataTables::Read<Table>(file));
    return *table;
}

// --- Cards

static AssistAbilityCardCollection& ReadCards()
{
    return Read<AssistAbilityCardCollection>("AbilityFiles/AssistAbilitiesConfig.txt");
}

const AssistAbilityCardCollection& AssistAbilityCardCollection::Current() { return ReadCards(); }

AssistAbilityCard* AssistAbilityCardCollection::ForDevelopers(eCharacterNames name, eRarity rarity)
{
    for (AssistAbilityCard& card : ReadCards().m_AssistAbilityCardList)
        if (card.m_SuperstarName == name && card.m_SuperstarRarity == rarity) return &card;
    return nullptr;
}

void AssistAbilityCardCollection::Reload()
{
    delete std::exchange(TheGames<AssistAbilityCardCollection>(), nullptr);
    delete std::exchange(TheGames<AssistAbilityBarFillData>(), nullptr);
}

const AssistAbilityCard* AssistAbilityCardCollection::GetAssistAbilityCard(eCharacterNames name, eRarity rarity) const
{
    const auto found = std::ranges::find_if(m_AssistAbilityCardList, [&](const AssistAbilityCard& card) {
        return card.m_SuperstarName == name && card.m_SuperstarRarity == rarity;
    });
    return found == m_AssistAbilityCardList.end() ? nullptr : &*found;
}

void AssistAbilityCard::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_SuperstarName, m_SuperstarRarity, m_AssistAbilityList, m_eAABarFillRate);
}
void AssistAbilityCardCollection::Describe(Fields& f) { MEMBERS(f, m_AssistAbilityCardList); }

// --- Bars

const AssistAbilityBarFillData& AssistAbilityBarFillData::Current()
{
    return Read<AssistAbilityBarFillData>("AbilityFiles/AssistAbilityBarFillDataFile.txt");
}

float AssistAbilityBarFillData::Part(const std::vector<AABarFillData>& rates, AABarFillRate rate,
                                     eAABarFillStatsAction action) const
{
    const auto r = static_cast<size_t>(rate), a = static_cast<size_t>(action);
    if (aaBarMaxValue <= 0.0f || r >= rates.size() || a >= rates[r].aaBrFilVal.size()) return 0.0f;
    return std::nearbyint(rates[r].aaBrFilVal[a] / aaBarMaxValue * 100.0f) / 100.0f;
}
float AssistAbilityBarFillData::GetAAFillBarActionData(AABarFillRate rate, eAABarFillStatsAction action) const
{
    return Part(m_AAFillBarActionDataList, rate, action);
}
float AssistAbilityBarFillData::GetAAFillBarReactionData(AABarFillRate rate, eAABarFillStatsAction action) const
{
    return Part(m_AAFillBarReactionDataList, rate, action);
}

void AABarFillData::Describe(Fields& f) { MEMBERS(f, aaBrFilVal); }
void AssistAbilityBarFillData::Describe(Fields& f)
{
    MEMBERS(f, aaBarMaxValue, m_AAFillBarActionDataList, m_AAFillBarReactionDataList);
}
