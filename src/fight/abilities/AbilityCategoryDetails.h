// What the game knows of each category of abilities: whether it helps its fighter or harms the opponent, which training
// and teamwork change it, and how it looks.
#pragma once

#include "engine/base/Color.h"
#include "engine/data/DataAsset.h"
#include "roster/abilities/eAbilityCategoryType.h"
#include "roster/kinds/eEnhancementType.h"
#include "roster/kinds/eSynergyMultiplierType.h"

#include <bitset>
#include <string>
#include <vector>

enum class eAbilityColors : int
{
    RED,
    GREEN,
    BLUE,
    ORANGE,
    PURPLE,
    YELLOW,
    CYAN,
    PINK
};

/// Which values of an ability an enhancement or a synergy changes.
enum class eModifyParamType : int
{
    NONE,
    DURATION,
    PARAM,
    PROB,
    DURATION_PROB,
    PARAM_PROB,
    DURATION_PARAM,
    DURATION_PARAM_PROB,
    MAX
};

struct AbilityCategoryParams
{
    eAbilityCategoryType eAbilCategoryType = eAbilityCategoryType::NONE;
    std::vector<eSynergyMultiplierType> synergyTypes;
    std::vector<eEnhancementType> enhancementTypes;
    bool isBuff = false;
    bool isDebuff = false;
    std::string spriteName;
    eModifyParamType enhancementType = eModifyParamType::NONE;
    eModifyParamType synergyType = eModifyParamType::NONE;
    eAbilityColors abilityColor = eAbilityColors::RED; // colour of the ability's name in texts
    // colours of the category's icon: of its frame, and of its filling
    eAbilityColors frameColor = eAbilityColors::RED;
    eAbilityColors fillColor = eAbilityColors::RED;

    void Describe(Fields& f);
};

class AbilityCategoryDetails : public DataAsset
{
public:
    using Records = std::vector<const AbilityCategoryParams*>;

    /// The table in use: from the remote file, or the packaged one if the remote file has nothing usable.
    static const AbilityCategoryDetails& Current();
    static void Reload();

    bool IsBuff(eAbilityCategoryType category) const { return Has(m_buffs, category); }
    bool IsDebuff(eAbilityCategoryType category) const { return Has(m_debuffs, category); }
    /// Returns the record of a category; null if there is none.
    const AbilityCategoryParams* Find(eAbilityCategoryType category) const;
    /// The categories of abilities that are changed by an enhancement (a change of fighters' numbers for a single
    /// fight) or a synergy of this type.
    Records GetAbilityParamsFromEnhancement(eEnhancementType type) const;
    Records GetAbilityParamsFromSynergy(eSynergyMultiplierType type) const;
    const std::vector<AbilityCategoryParams>& All() const { return m_ListAbilityCategoryParams; }
    bool IsInitialized() const { return !m_ListAbilityCategoryParams.empty(); }

    /// A text with markup that shows a part of it in that colour; {0} stands for the coloured words.
    static std::string GetColorString(eAbilityColors color);
    static Color GetFrameColor(eAbilityColors color);
    static Color GetFillColor(eAbilityColors color);

    void OnLoaded() override;
    void Describe(Fields& f) override;

private:
    using Set = std::bitset<static_cast<size_t>(eAbilityCategoryType::MAX)>;
    static bool Has(const Set& set, eAbilityCategoryType category);

    std::vector<AbilityCategoryParams> m_ListAbilityCategoryParams;
    Set m_buffs; // the categories that help their fighter; a set, since every start of an ability searches it
    Set m_debuffs;
};
