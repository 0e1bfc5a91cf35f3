/*
 * Shows one ability as a row with an icon, a ring for its chance and three texts. EnableAbility
 * sets the icon and colours that all kinds share, then hands over to the method for the ability's
 * kind, which composes the title, the trigger and the description and passes them to ShowTexts. A
 * designed ability may replace the shared colours or add a second icon, so its method has to run
 * after the shared part. Lock is a separate step for the caller.
 */
#include "screens/squad/PanelPopupAbilityObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"

LISTED_COMPONENT(PanelPopupAbilityObject);

void PanelPopupAbilityObject::Describe(Fields& f)
{
    MEMBERS(f, objSecond, spriteSecondIcon, spriteSecondFill, spriteIcon, spriteFill, spriteFrame, labelTitle,
            labelTrigger, labelDescription);
}

void PanelPopupAbilityObject::EnableAbility(const AbilityView& view)
{
    const AbilityBase& ability = view.ability;
    using Look = PanelGamePlayerAbilityObject;
    spriteIcon->SetSpriteName(Look::GetAbilitySprite(ability));
    spriteFill->SetColor(Look::GetAbilityFillColor(ability.m_eAbilityType));
    spriteFrame->SetColor(Look::GetAbilityFrameColor(ability.m_eAbilityType));
    // The chance is in percent and the ring takes a share: 25 fills a quarter of it. A passive
    // ability gets a full ring without its chance being asked.
    spriteFrame->SetFillAmount(ability.isPassive ? 1.0f : AbilityNumbers(view).Chance() / 100.0f);
    // Only ShowSecond switches this on, so it is hidden first for every ability.
    objSecond->SetActive(false);
    // The order of the tests decides: an AdvanceAbility takes its own branch whatever its flags
    // say, and the power flag goes before the signature move flag.
    if (const auto* advance = dynamic_cast<const AdvanceAbility*>(&ability))
        EnableAdvanceAbility(view, *advance);
    else if (ability.isPowerAbility)
        EnablePowerAbility(view);
    else if (ability.m_IsSigMoveAbility)
        EnableSignatureMoveAbility(view);
    else
        EnableOrdinaryAbility(view);
}

/// Shows an ability that grows during the fight. Beside its name stands how often it has grown.
void PanelPopupAbilityObject::EnablePowerAbility(const AbilityView& view)
{
    // The count follows the name, as in "Name  x3", and the trigger line joins two texts with a
    // space.
    ShowTexts(
        GameTexts::GetPowerAbilityName(view.character.m_eNames) + Text::Format("  x{0}", view.ability.PowerCount()),
        GameTexts::GetGameplayPowerAbilityTriggerDesc(view) + " " + GameTexts::GetPowerAbilityTrigger(view.ability),
        GameTexts::GetAbilityDesc(view));
}

/// Takes the ability's name away from the beginning of its description: "More damage: 20% ..." becomes "20% ...".
static std::string WithoutName(const std::string& description, const std::string& name)
{
    // Only an exact match with the name, a colon and a space is cut off; other descriptions come
    // back unchanged.
    if (!description.starts_with(name + ": ")) return description;
    std::string rest = description.substr(name.size() + 2);
    // What followed the colon now begins the sentence: "Stun: lasts 2 turns" becomes "Lasts 2
    // turns". Digits and letters outside a to z are left as they are.
    if (rest.front() >= 'a' && rest.front() <= 'z') rest.front() = Text::ToUpper(rest.substr(0, 1)).front();
    return rest;
}

void PanelPopupAbilityObject::EnableOrdinaryAbility(const AbilityView& view)
{
    // An ability with a random type has been drawn, and is titled with the name of what is running
    // now instead of the wrestler's own name for it.
    const bool isDrawn = view.ability.randomType != eCharacterAbility::NONE;
    const std::string name = GameTexts::GetGameplayAbilityName(view.ability);
    const std::string title = isDrawn ? GameTexts::GetRunningAbilityName(view.ability)
                                      : GameTexts::GetOwnAbilityName(view.ability, view.character.m_eNames);
    const std::string description = GameTexts::GetAbilityDesc(view);
    // If the wrestler has a special name for the ability, the title differs from the general name.
    // The general name then has to stay in the texts below, or the player wouldn't see it.
    const bool isNamed = title == name; // the texts below the title needn't repeat it
    ShowTexts(title, GameTexts::GetGameplayAbilityTriggerDesc(view, !isNamed),
              isNamed ? WithoutName(description, name) : description);
}

void PanelPopupAbilityObject::EnableSignatureMoveAbility(const AbilityView& view)
{
    const bool isAtStart = view.ability.m_TriggerSigMoveStart;
    const bool isDrawn = view.ability.randomType != eCharacterAbility::NONE;
    const eMyButton move = view.ability.m_SigMoveAbilityBtn;
    // The title names the move that carries the ability; for a drawn ability, the name of the one
    // now running is added after two spaces.
    ShowTexts(GameTexts::GetSignatureMoveAbilityName(move) +
                  (isDrawn ? "  " + GameTexts::GetRunningAbilityName(view.ability) : ""),
              GameTexts::GetSignatureMoveAbilityTriggerDesc(view, move, isAtStart), GameTexts::GetAbilityDesc(view));
}

/// Returns the second of two abilities that the tables describe together. Null if `first` stands alone.
static const AdvanceAbility* SecondOf(const CharacterDetails& character, const AdvanceAbility& first)
{
    for (const Ptr<AbilityBase>& other : character.m_MyCharAdvAbilities) {
        const auto& second = static_cast<const AdvanceAbility&>(*other);
        // The two belong together if they refer to the very same design object, so addresses are
        // compared and not contents. The first match is taken.
        if (!second.IsFirst() && &second.Design() == &first.Design()) return &second;
    }
    return nullptr;
}

// Views another ability under the same conditions. The fields are copied one by one, so a new
// field of AbilityView must be added here too, or the second ability is described with that
// field's default.
static AbilityView ViewOf(const AbilityBase& ability, const AbilityView& like)
{
    return {.ability = ability,
            .character = like.character,
            .isPlayer = like.isPlayer,
            .useSynergy = like.useSynergy,
            .showValue = like.showValue,
            .enhancements = like.enhancements,
            .useTalents = like.useTalents};
}

void PanelPopupAbilityObject::EnableAdvanceAbility(const AbilityView& view, const AdvanceAbility& ability)
{
    const AdvanceAbilityData& design = ability.Design();
    // The number of the design is part of the text keys: design 7 takes its title from
    // k_ADV_ABILITY_TITLE_7 and its sequence from k_ADV_ABILITY_DESC_7.
    const std::string number = std::to_string(design.m_eAdvanceAbility);
    // The low limit wins if it is set: 30 and 70 give 30, while 0 and 70 give 70. If neither is
    // set, the text receives 0.
    const int health =
        design.OppHealthLowLevelInPerc > 0 ? design.OppHealthLowLevelInPerc : design.OppHealthHighLevelInPerc;
    std::string more =
        design.MaxStackCount > 0 ? " | " + Texts::Format("k_ADV_ABILITY_MAX_COUNT", design.MaxStackCount) : "";
    std::string description, value2;
    const AdvanceAbility* second = SecondOf(view.character, ability);
    // Goes through one or two effects; the second is null if the ability stands alone. Their
    // descriptions are joined with a space, and value2 stays empty without a second one.
    for (const AdvanceAbility* effect : {&ability, second}) {
        if (!effect) continue;
        const AbilityView its = ViewOf(*effect, view);
        if (effect->randomType != eCharacterAbility::NONE) more += " | " + GameTexts::GetRunningAbilityName(*effect);
        if (effect == second) value2 = GameTexts::GetAbilityEffectiveValue(its);
        description += (description.empty() ? "" : " ") + GameTexts::GetGameplayAbilityDesc(its, false);
    }
    // The texts refer to these values by their position, so the order must stay as it is, even for
    // designs that use only some of them.
    const std::string sequence =
        Texts::Format("k_ADV_ABILITY_DESC_" + number, ability.Probability(), GameTexts::GetAbilityEffectiveValue(view),
                      GameTexts::GetAbilityEffectiveDurationValue(view), health, design.MaxStackCount, value2);
    ShowTexts(Texts::Get("k_ADV_ABILITY_TITLE_" + number), sequence + more, description);
    // These colours replace the ones EnableAbility has set by type. A pair with its own icon shows
    // no second icon, though the description still covers both effects.
    if (ability.HasOwnIcon()) {
        spriteIcon->SetColor(design.m_OverrideInnerIconColor);
        spriteFill->SetColor(design.m_OverrideIconColor);
        spriteFrame->SetColor(design.m_OverrideFrameColor);
    } else if (second) {
        ShowSecond(*second);
    }
}

void PanelPopupAbilityObject::ShowSecond(const AdvanceAbility& second)
{
    objSecond->SetActive(true);
    spriteSecondIcon->SetSpriteName(PanelGamePlayerAbilityObject::GetAbilitySprite(second));
    spriteSecondFill->SetColor(PanelGamePlayerAbilityObject::GetAbilityFillColor(second.m_eAbilityType));
}

void PanelPopupAbilityObject::Lock()
{
    constexpr float dull = 0.45f;
    // Fades the whole row through the widget on its own object, which must therefore have one.
    // Nothing in this class makes the row bright again.
    Object().Get<Widget>()->SetAlpha(dull);
}

void PanelPopupAbilityObject::ShowTexts(const std::string& title, const std::string& trigger,
                                        const std::string& description)
{
    // Capitals are applied here for all kinds, so callers pass the title as it is written.
    labelTitle->SetText(Text::ToUpper(title));
    labelTrigger->SetText(trigger);
    labelDescription->SetText(description);
}
