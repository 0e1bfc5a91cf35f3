#include "ui/framework/LoadingTipScript.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"

const EnumTable& NamesOf(eLoadingTipCategory)
{
    static const EnumTable names{{"NONE", 0}, {"NEW", 1}, {"EARLY", 2}, {"MID", 3},
                                 {"LATE", 4}, {"END", 5}, {"MAX", 6}};
    return names;
}

const EnumTable& NamesOf(eTipsType)
{
    static const EnumTable names{{"GENERAL", 0},   {"STORY_MODE", 1}, {"PVE_EVENT", 2}, {"PVP_DEFENSE", 3},
                                 {"PVP_EVENT", 4}, {"ALLIANCE", 5},   {"CAMPAIGN", 6},  {"MAX", 7}};
    return names;
}

void LoadingTip::Describe(Fields& f) { MEMBERS(f, TipType, TipsList); }
void LoadingTipData::Describe(Fields& f) { MEMBERS(f, LoadingTipCategory, LoadingTipList, startLevel, maxLevel); }
void LoadingTipScript::Describe(Fields& f) { MEMBERS(f, m_loadingTipList); }

const LoadingTipData* LoadingTipScript::CategoryFor(int level) const
{
    for (const LoadingTipData& category : m_loadingTipList)
        if (category.startLevel <= level && level <= category.maxLevel) return &category;
    return nullptr;
}
