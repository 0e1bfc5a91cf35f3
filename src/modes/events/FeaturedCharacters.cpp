#include "modes/events/FeaturedCharacters.h"

#include "core/helpers/Utility.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "roster/managers/TeamManager.h"

#include <algorithm>

template <class E> static E Named(const Json& name) { return Utility::ParseEnum(static_cast<E>(-1), name.Text()); }
static int Points(const Json& points) { return Text::ToInt(points.Text()).value_or(0); }

static CharacterBonus ReadBonus(const Json& data)
{
    CharacterBonus bonus{.BonusPoint = Points(data["bonusPoint"]), .eCharacterLst = {}, .eRarityLst = {}};
    for (const Json& who : data["zaruvEroze"].AllItems()) {
        if (!who.IsObject()) continue;
        bonus.eCharacterLst.push_back(Named<eCharacterNames>(who["char"]));
        bonus.eRarityLst.push_back(Named<eRarity>(who["rarity"]));
    }
    return bonus;
}

FeaturedCharacters::FeaturedCharacters(const Json& data) : FeatureName(data["feature"].Text())
{
    for (const Json& bonus : data["characterBonus"].AllItems())
        if (!bonus.IsNull()) featureBonusLst.push_back(ReadBonus(bonus));
}

bool FeaturedCharacters::Contains(eCharacterNames character, eRarity rarity) const
{
    return std::ranges::any_of(featureBonusLst, [&](const CharacterBonus& bonus) {
        for (size_t i = 0; i < bonus.eCharacterLst.size(); ++i)
            if (bonus.eCharacterLst[i] == character && bonus.eRarityLst[i] == rarity) return true;
        return false;
    });
}

template <class E> static std::vector<ManagerPoints<E>> ReadPoints(const Json& list, const char* name)
{
    std::vector<ManagerPoints<E>> all;
    for (const Json& entry : list.AllItems())
        if (entry.IsObject()) all.push_back({Named<E>(entry[name]), Points(entry["points"])});
    return all;
}

FeaturedManager::FeaturedManager(const Json& data)
    : m_ManagerBonus(ReadPoints<eTeamManagerName>(data["ManagerBonus"], "MgrName")),
      m_ManagerClassBonus(ReadPoints<eTeamManagerClass>(data["ManagerClassBonus"], "MgrClass")),
      m_ManagerRankBonus(ReadPoints<eTeamManagerRank>(data["ManagerRankBonus"], "MgrRank"))
{}
