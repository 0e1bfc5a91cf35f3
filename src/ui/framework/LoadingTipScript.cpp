/*
 * Describes the tips' data and finds the category for a player's level.
 */
#include "ui/framework/LoadingTipScript.h"

#include "engine/base/Fields.h"

void LoadingTip::Describe(Fields& f) { MEMBERS(f, TipType, TipsList); }
void LoadingTipData::Describe(Fields& f) { MEMBERS(f, LoadingTipCategory, LoadingTipList, startLevel, maxLevel); }
void LoadingTipScript::Describe(Fields& f) { MEMBERS(f, m_loadingTipList); }

const LoadingTipData* LoadingTipScript::CategoryFor(int level) const
{
    // Both ends of a range belong to it: 1 to 5 includes level 5. Where ranges overlap, the first
    // in the list wins.
    for (const LoadingTipData& category : m_loadingTipList)
        if (category.startLevel <= level && level <= category.maxLevel) return &category;
    return nullptr;
}
