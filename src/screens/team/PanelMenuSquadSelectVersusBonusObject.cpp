/*
 * Drives a badge through three overloads of EnableBadge: for a boost, for raised health or damage,
 * and for a node's enhancements on one side. Each decides whether the badge is visible and, if it
 * is, prepares _title; the one for enhancements also keeps the list in _changes. OnButton_Select
 * relies on this stored state to choose between a popup with the list and a tooltip with the
 * title.
 */
#include "screens/team/PanelMenuSquadSelectVersusBonusObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/texts/BonusTexts.h"
#include "game/GameManager.h"
#include "items/tables/Boosts.h"
#include "screens/nodemap/popups/PanelPopUpEnhancementChoices.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSquadSelectVersusBonusObject);

namespace {

// Green if everything helps the side, red if nothing does, light blue for a mixture.
const Color good(40.0f / 255.0f, 201.0f / 255.0f, 44.0f / 255.0f), bad(0.75f, 0.18f, 0.18f),
    neither(1.0f / 255.0f, 195.0f / 255.0f, 218.0f / 255.0f);

}

void PanelMenuSquadSelectVersusBonusObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, bonusType, spriteBkg, spriteIcon, &PanelMenuSquadSelectVersusBonusObject::OnButton_Select);
    SKIPPED(f, _title, _changes);
}

/// Returns the icon for kinds of badges that always have the same icon.
static const char* IconOf(eBonusBadgeType type)
{
    // The enum's value is the index, so the order here must follow eBonusBadgeType: HEALTH is 0
    // and gives BoostHealth, ENHANCE is 5 and gives ClassAdvantageUp. NONE is -1 and has no entry,
    // so bonusType must be another kind before OnCreated runs.
    constexpr const char* icons[] = {"BoostHealth",  "BoostAttack", "BoostXP",
                                     "BoostBrawler", "BoostSuper",  "ClassAdvantageUp"};
    return icons[static_cast<size_t>(type)];
}

void PanelMenuSquadSelectVersusBonusObject::OnCreated() { spriteIcon->SetSpriteName(IconOf(bonusType)); }

void PanelMenuSquadSelectVersusBonusObject::EnableBadge(const BoostBase* boost)
{
    Object().SetActive(boost != nullptr);
    if (!boost) return;
    // The icon of a class badge depends on the boost's class, so it replaces the fixed one from
    // OnCreated.
    if (bonusType == eBonusBadgeType::CLASS)
        spriteIcon->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(boost->m_eEffectiveCharColor));
    _title = Texts::Format("k_SQUAD_BOOST_ACTIVE",
                           PanelMenuItemObject::GetTitle(eItemCategory::BOOSTS, static_cast<int>(boost->m_eBoostID),
                                                         static_cast<int>(boost->m_eBoostType)));
}

void PanelMenuSquadSelectVersusBonusObject::EnableBadge()
{
    Object().SetActive(true);
    _title = Texts::Get(bonusType == eBonusBadgeType::HEALTH ? "k_SQUAD_MORE_HEALTH" : "k_SQUAD_MORE_DAMAGE");
}

/// Shows the node's enhancements for one side. The colour tells whether all of them help that side, all harm it, or
/// some do each.
void PanelMenuSquadSelectVersusBonusObject::EnableBadge(bool isPlayer, const EpisodeNode& node)
{
    const eEnhancementPlayer side = isPlayer ? eEnhancementPlayer::PLAYER : eEnhancementPlayer::AI;
    std::vector<EnhancementData> changes = node.Enhancements();
    std::erase_if(changes, [=](const EnhancementData& each) { return !each.IsFor(side); });
    Object().SetActive(!changes.empty());
    if (changes.empty()) return;
    // A value of 1 or more counts as help. Values 1.2 and 0.8 give one helper of two: the mixed
    // colour and a turn of -90 degrees. With 0.8 alone there is none: red and upside down.
    const auto helping = std::ranges::count_if(changes, [](const auto& each) { return each.value >= 1.0f; });
    const bool areAll = helping == std::ssize(changes);
    spriteBkg->SetColor(areAll ? good : helping == 0 ? bad : neither);
    spriteIcon->Object().SetLocalRotation(FromEuler({0.0f, 0.0f, areAll ? 0.0f : helping == 0 ? 180.0f : -90.0f}));
    _changes = changes;
    _title.clear();
    // Builds one line of text per enhancement, with a line break before each except the first.
    for (const EnhancementData& each : changes)
        _title += (_title.empty() ? "" : "\n") +
                  GameTexts::GetGameplayEnhancementDesc(each.enhancementType, each.value, each.playerType);
}

void PanelMenuSquadSelectVersusBonusObject::OnButton_Select()
{
    if (!_changes.empty() && GameManager::m_instance->m_IsEnhancementAdditive)
        return void(Popups::Open<PanelPopUpEnhancementChoices>(_changes));
    PanelTooltip::AttemptShowTooltip(Object(), _title,
                                     {.offset = 32.0f, .hue = 0.33f, .seconds = 1.5f, .fontSize = 34});
}
