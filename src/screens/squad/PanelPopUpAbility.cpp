/*
 * Fills the popup with one wrestler's class, rank, signature moves and abilities. ShowPopup runs
 * the steps in order: the guest beside the popup, the head, the names of the signature moves, then
 * the sections of abilities. LoadAbilities collects a list for each section from the designed
 * abilities, the standard ones or both, and makes one PanelPopupAbilityObject for each ability.
 * Sections without rows are hidden. The passive section belongs to a wrestler who has overdrive;
 * for one who can still get it, the locked section shows what he would gain.
 */
#include "screens/squad/PanelPopUpAbility.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/squad/PanelPopupAbilityObject.h"
#include "screens/squad/details/PanelPopupMoves.h"
#include "screens/squad/details/SquadSummary.h"
#include "ui/shared/LivingGuest.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopUpAbility);

void PanelPopUpAbility::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, spriteClass, labelInfo, labelClassMove, barRank, labelRank, scrollAbilities, tableContent,
            objEmpty, labelDynamic, labelManager, labelAdvanceAbility, labelSignature, labelPassive, labelMove,
            labelAbilities, labelStolenAbilities, labelLocked);
    MEMBERS(f, gridDynamicAbilities, gridManagerAbilities, gridAdvanceAbility, gridSignatureAbilities,
            gridPassiveAbilities, gridMoveAbilities, gridAbilities, gridStolenAbilities, gridLockedAbilities,
            &PanelPopUpAbility::OnButton_Overdrive);
}

void PanelPopUpAbility::ShowPopup(const CharacterDetails& details, bool isPlayer, const EpisodeNode* node,
                                  const Deck* deck)
{
    LivingGuest::GuestBeside(*this).Show(details);
    LoadClass(details);
    Heap heap;
    // Without a deck from a running fight, one is obtained for the wrestler. The heap lives until
    // this method ends, and LoadSignatures takes only the names out of the deck, as copies.
    LoadSignatures(deck ? *deck : *PlayerDeck::GetDeckForKey(heap, details));
    // Either a node or a deck means a fight, so either one adds the sections with given abilities.
    // Enhancements and synergy come from the node alone.
    LoadAbilities(details, isPlayer, node, node || deck);
}

/// Lists the names of the signature moves, if there are several. Some of them have no ability, and would otherwise be
/// missing here.
void PanelPopUpAbility::LoadSignatures(const Deck& deck)
{
    const std::vector<std::string> names = PanelPopupMoves::SignaturesOf(deck);
    // The names go into the title of the signature move section, and LoadAbilities decides later
    // whether that title is visible. With one name or none, the title keeps its text.
    if (names.size() > 1) labelMove->SetText(Texts::Get("k_ABILITIES_MOVES_TURNS") + ": " + Texts::Listed(names));
}

void PanelPopUpAbility::LoadClass(const CharacterDetails& details)
{
    labelTitle->SetText(details.GetNameDisplay());
    spriteClass->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(details.m_characterColors));
    labelInfo->SetText(details.GetCharacterInfo());
    labelClassMove->SetText(
        Texts::Format("k_PREFERRED_MOVE_" + EnumText(details.m_PreferredMove),
                      GameTexts::GetGameplayAbilityValuePercent(details.GetPreferredMoveMultiplier(), true)));
    // Ranks count from 0 in the data but from 1 on the screen: a current rank of 2 and a highest
    // rank of 4 are shown as 3 of 5, and the bar stands at 0.6.
    const int rank = details.m_currentRank + 1, ranks = details.MaxRank() + 1;
    labelRank->SetText(Texts::Format("k_SQUAD_RANK_OF", rank, ranks));
    // The casts come before the division, since whole numbers would give 0 for every rank below
    // the last. The lower limit of 1 prevents a division by zero.
    barRank->SetValue(static_cast<float>(rank) / static_cast<float>(std::max(ranks, 1)));
}

using Abilities = CharacterDetails::Abilities;

// Takes the first list by value, so that appending to it leaves the caller's list alone. The first
// list's abilities stay in front.
static Abilities Both(Abilities first, const Abilities& second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}
// A missing ability becomes an empty list rather than a list with a null, because LoadAbilities
// dereferences every entry.
static Abilities OnlyOne(const Ptr<AbilityBase>& ability) { return ability ? Abilities{ability} : Abilities(); }

/// Returns the abilities that are set off by a sequence of events in the fight, for one section of the popup.
static Abilities Designed(const CharacterDetails& details, eAbilitySection section)
{
    Abilities all;
    std::ranges::copy_if(details.m_MyCharAdvAbilities, std::back_inserter(all), [&](const Ptr<AbilityBase>& ability) {
        // The cast isn't checked, so this list of the wrestler must hold nothing but
        // AdvanceAbility objects.
        const auto& designed = static_cast<const AdvanceAbility&>(*ability);
        // The second ability of a pair gets no row of its own: PanelPopupAbilityObject describes
        // it in the row of the first.
        return designed.IsFirst() && designed.Design().m_DisplaySection == section;
    });
    return all;
}

static Abilities Stolen(const CharacterDetails& details)
{
    Abilities all;
    std::ranges::copy_if(details.m_MyCharAbilities, std::back_inserter(all),
                         [](const Ptr<AbilityBase>& ability) { return ability->isStolenAbility; });
    return all;
}

/// Returns the passive abilities, which a wrestler only has with overdrive.
static Abilities Passive(const CharacterDetails& details)
{
    const Abilities designed = Designed(details, eAbilitySection::PASSIVE_ABILITY);
    // The default is only a substitute here: a single designed passive ability is enough to leave
    // it out. The sections built with Both show designed and standard abilities together.
    return designed.empty() ? OnlyOne(CharacterAbilities::GetDefaultPassiveAbility_Revamp(details)) : designed;
}

/// Returns the wrestler as he will be after his first overdrive. Null if he has had it, or can't have it.
static std::shared_ptr<CharacterDetails> WithOverdrive(const CharacterDetails& details)
{
    // For a wrestler who has overdrive already, Passive lists the abilities in their own section,
    // so the locked section must stay empty.
    if (details.m_OverDriveLevel > 0 || details.m_characterRarity <= eRarity::STAR_1) return nullptr;
    const std::shared_ptr<CharacterDetails> later =
        Warehouse::Current().m_CharMasterCollection.MakeCharacter(details.m_eNames, details.m_characterRarity);
    // Rank and level stay as they are now and only the overdrive level becomes 1, so the locked
    // abilities are shown with the numbers he would have right after it. If no character could be
    // made, the null is passed on.
    if (later) later->InitCharacterDetailsForRankAndLevel(details.m_currentRank, details.m_currentLevel, 1);
    return later;
}

void PanelPopUpAbility::LoadAbilities(const CharacterDetails& details, bool isPlayer, const EpisodeNode* node,
                                      bool withGiven)
{
    using enum eAbilitySection;
    std::vector<EnhancementData> enhancements;
    if (node) enhancements = node->Enhancements();
    size_t total = 0;
    const std::shared_ptr<CharacterDetails> later = WithOverdrive(details);
    // Fills one section: makes a row for each ability, hides the title and the grid if there are
    // none, and adds the rows to the total. A call with isLocked needs a wrestler in `later` as
    // soon as the list has an entry.
    const auto list = [&](const Abilities& abilities, Label& title, Grid& grid, bool isLocked = false) {
        auto rows = Templates::MakeMany<PanelPopupAbilityObject>("03_UI_Assets/Prefabs/Popup/PanelPopupAbilityObject",
                                                                 grid.Object(), abilities.size(), "Ability_{0:D2}");
        for (size_t i = 0; i < rows.size(); ++i) {
            rows[i]->EnableAbility({.ability = *abilities[i],
                                    .character = isLocked ? *later : details,
                                    .isPlayer = isPlayer,
                                    .useSynergy = node != nullptr,
                                    .enhancements = enhancements});
            // Abilities that were removed or disabled stay in the list but look dull, like the
            // ones he doesn't have yet.
            if (isLocked || abilities[i]->isRemoved || abilities[i]->isDisabled) rows[i]->Lock();
        }
        title.Object().SetActive(!rows.empty());
        grid.Object().SetActive(!rows.empty());
        // The grid is arranged once its rows exist, and the table that holds the sections follows
        // at the end.
        grid.Reposition();
        total += rows.size();
    };
    const Abilities none;
    // Outside a fight these two sections get an empty list, which hides their titles as well.
    list(withGiven ? CharacterAbilities::GetDynamicAbilities_Revamp(details) : none, *labelDynamic,
         *gridDynamicAbilities);
    list(withGiven ? CharacterAbilities::GetManagerAbilities_Revamp(details) : none, *labelManager,
         *gridManagerAbilities);
    list(Designed(details, ADVANCE_ABILITY), *labelAdvanceAbility, *gridAdvanceAbility);
    list(Both(Designed(details, POWER_ABILITY), OnlyOne(CharacterAbilities::GetDefaultPowerAbility_Revamp(details))),
         *labelSignature, *gridSignatureAbilities);
    list(Both(Designed(details, SIGNATURE_MOVE_ABILITY), CharacterAbilities::GetSigMoveAbilites_Revamp(details)),
         *labelMove, *gridMoveAbilities);
    list(Both(Designed(details, BASE_ABILITY), CharacterAbilities::GetSharedAbilities_Revamp(details)), *labelAbilities,
         *gridAbilities);
    list(Stolen(details), *labelStolenAbilities, *gridStolenAbilities);

    list(details.m_OverDriveLevel > 0 ? Passive(details) : none, *labelPassive, *gridPassiveAbilities);
    // If there is no later wrestler the list is empty, so the lambda never dereferences the null.
    list(later ? Passive(*later) : none, *labelLocked, *gridLockedAbilities, true);
    // This must follow the last section, since each call above adds to the total.
    objEmpty->SetActive(total == 0);
    // The table is arranged after all sections have been shown or hidden, and the scroll position
    // is reset last, when the content is in place.
    tableContent->Reposition();
    scrollAbilities->ResetPosition();
}

void PanelPopUpAbility::OnButton_Overdrive() { SquadSummary::ExplainOverdrive(); }
