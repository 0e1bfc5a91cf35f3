/*
 * Decides whether a boost is used at once, after a question or not at all. Use checks the cases in
 * a fixed order and leaves at the first that fits, so the player gets one window at most. The
 * callback is either called directly or handed to the yes/no popup.
 */
#include "ui/shared/BoostQuestion.h"

#include "engine/data/Texts.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"

// The callback outlives this call, as the answer comes later, so whatever it captures must still
// exist by then.
static void Ask(const std::string& title, const std::string& info, std::function<void()> use)
{
    Popups::Ask<PanelPopupYesNo>("BOOST", IfYes(std::move(use)),
                                 PanelPopupYesNo::Question{.title = title, .info = info});
}

static bool IsForExperience(const ItemId& boost)
{
    // The category is checked first because `kind` is read as an eBoostType below. An item of
    // another category, or one without rules, doesn't count as an experience boost.
    const ItemRules* rules = boost.category == eItemCategory::BOOSTS ? ItemTables::Current().Rules(boost) : nullptr;
    return rules && static_cast<eBoostType>(rules->kind) == eBoostType::XP_BOOST;
}

bool BoostQuestion::IsWasted(const ItemId& boost)
{
    return IsForExperience(boost) && PlayerData::Current().m_XpLevels.IsAtTop();
}

void BoostQuestion::Use(const ItemId& boost, std::function<void()> use, bool isExperienceAhead)
{
    const ItemRules* rules = ItemTables::Current().Rules(boost);
    if (!rules) return;
    if (boost.category == eItemCategory::VERSUS_BOOST) {
        // Versus boosts leave the function here in either case, before `kind` is read as an
        // eBoostType.
        if (!PlayerData::Current().m_inventory->GetActiveVersusBoost()) return use();
        return Ask(Texts::Get("k_ACTIVE_VERSUS_BOOST"), Texts::Get("k_WARNING_VERSUS_BOOST_REPLACE"), std::move(use));
    }
    if (IsWasted(boost))
        return void(Popups::Open<PanelPopupOk>(PanelMenuItemObject::GetTitle(boost.category, boost.subtype1, 0),
                                               Texts::Get("k_STORE_TOP_LEVEL"), false));
    std::vector<std::string> ended;
    const std::vector<const BoostBase*> running = PlayerData::Current().m_inventory->GetActiveBoostsOfTypes(
        BoostBase::GetBoostTypesOverridden(static_cast<eBoostType>(rules->kind)));
    // The same boost again gets a question of its own, as nothing else would end. If two boosts
    // are running, the question about replacing them follows instead, even if one of them is the
    // same.
    if (running.size() == 1 && static_cast<int>(running.front()->m_eBoostID) == boost.subtype1)
        return Ask(Texts::Get("k_ACTIVE_BOOST"), Texts::Get("k_WARNING_BOOST_AGAIN"), std::move(use));
    for (const BoostBase* other : running)
        ended.push_back(PanelMenuItemObject::GetTitle(eItemCategory::BOOSTS, static_cast<int>(other->m_eBoostID), 0));
    // Asked only if no boost would end; otherwise the warning about the ended boosts takes
    // precedence.
    if (ended.empty() && !isExperienceAhead && IsForExperience(boost))
        return Ask(PanelMenuItemObject::GetTitle(boost.category, boost.subtype1, 0),
                   Texts::Get("k_WARNING_BOOST_NO_EXPERIENCE"), std::move(use));
    if (ended.empty()) return use();
    Ask(Texts::Get("k_ACTIVE_BOOST"),
        ended.size() == 1 ? Texts::Format("k_WARNING_BOOST_REPLACE_1", ended[0])
                          : Texts::Format("k_WARNING_BOOST_REPLACE_2", ended[0], ended[1]),
        std::move(use));
}
