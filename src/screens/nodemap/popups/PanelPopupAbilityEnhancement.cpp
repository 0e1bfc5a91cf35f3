/*
 * Fills a popup with two tabs: the abilities of both sides and the enhancements of the node.
 * ShowPopup builds the contents of both at once, uses the returned counts to decide on the notes
 * for empty tabs, and picks the tab to begin with. Later taps on the tabs only switch between the
 * finished contents through Toggle. Each tab shown is also reported to the analytics.
 */
#include "screens/nodemap/popups/PanelPopupAbilityEnhancement.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/texts/AbilityNumbers.h"
#include "roster/CharacterDetails.h"
#include "screens/nodemap/popups/PanelPopUpEnhancementChoicesObject.h"
#include "screens/squad/PanelPopupAbilityObject.h"
#include "services/analytics/Reports.h"
#include "ui/framework/TabStrip.h"

LISTED_COMPONENT(PanelPopupAbilityEnhancement);

void PanelPopupAbilityEnhancement::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, objAbility, objEnhancement, tabs, scrollAbility, scrollEnhancement, tableAbilityContent,
            tableEnhancementContent, labelPlayerAbilityTitle, labelOpponentAbilityTitle, gridPlayerAbility,
            gridOpponentAbility, defaultEnhancementHeader, choiceEnhancementHeader, gridEnhancementDefault,
            gridEnhancement, objAbilityEmpty, objEnhancementEmpty);
}

static void TellOfTab(const EpisodeNode& node, bool isAbility)
{
    Reports::Record("AbilityEnchancementPopup", {{"node", node}, {"isAbility", isAbility}});
}

void PanelPopupAbilityEnhancement::ShowPopup(const std::shared_ptr<EpisodeNode>& node, const CharacterDetails* player,
                                             const CharacterDetails* opponent, bool isOpen)
{
    // Both sides share one note for an empty tab, so it appears only if neither has an ability.
    const int abilities = AddAbilities(*gridPlayerAbility, *labelPlayerAbilityTitle, player, true, *node) +
                          AddAbilities(*gridOpponentAbility, *labelOpponentAbilityTitle, opponent, false, *node);
    const int enhancements = LoadEnhancementChoices(node, isOpen);
    objAbilityEmpty->SetActive(abilities == 0);
    objEnhancementEmpty->SetActive(enhancements == 0);
    // The tables are laid out after their headers and grids have been shown or hidden, and the
    // scroll views go back to their start after that.
    tableAbilityContent->Reposition();
    tableEnhancementContent->Reposition();
    scrollAbility->ResetPosition();
    scrollEnhancement->ResetPosition();
    // True if the node offers choices and none has been made yet.
    const bool mustChoose = !node->m_EnhancementChoices.empty() && !node->m_UserChosenEnhancement;
    // The order of the names fixes the tab numbers: 0 is abilities, 1 is enhancements. Toggle
    // relies on the same numbers. The function holds a shared pointer, so the node lives as long
    // as the tabs may call it.
    tabs->Init({"k_NODE_TAB_ABILITIES", "k_NODE_TAB_ENHANCEMENTS"}, [this, node](int tab) {
        Toggle(tab == 0);
        TellOfTab(*node, tab == 0);
    });
    // Begins with the abilities unless there are none or a choice is still open. For example,
    // three abilities and an unmade choice lead to the enhancements; once the choice is made, the
    // same node begins with the abilities.
    Toggle(abilities > 0 && !mustChoose);
    TellOfTab(*node, abilities > 0 && !mustChoose);
}

/// Lists the abilities of the player's side or of the opponents, and returns how many there are. Those of the player's
/// side are shown without numbers, since the numbers depend on which wrestler will fight.
int PanelPopupAbilityEnhancement::AddAbilities(Grid& grid, Label& title, const CharacterDetails* details, bool isPlayer,
                                               const EpisodeNode& node)
{
    // Without details the list is empty, so the loop below never runs and never dereferences the
    // null pointer.
    const auto abilities =
        details ? CharacterAbilities::GetDynamicAbilities_Revamp(*details) : CharacterDetails::Abilities();
    // Every row gets the node's enhancements along with its ability.
    const std::vector<EnhancementData> enhancements = node.Enhancements();
    const auto rows = Templates::MakeMany<PanelPopupAbilityObject>("03_UI_Assets/Prefabs/Popup/PanelPopupAbilityObject",
                                                                   grid.Object(), abilities.size(), "Ability_{0:D2}");
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i]->EnableAbility({.ability = *abilities[i],
                                .character = *details,
                                .isPlayer = isPlayer,
                                .showValue = !isPlayer,
                                .enhancements = enhancements});
    // A side without abilities loses its title as well, so no heading stands over an empty grid.
    title.Object().SetActive(!rows.empty());
    grid.Object().SetActive(!rows.empty());
    grid.Reposition();
    return static_cast<int>(rows.size());
}

/// Lists the enhancements of the node's fights: first those that always apply, then those from which the player chooses
/// one. The player can only choose if `isOpen`. Returns how many there are.
int PanelPopupAbilityEnhancement::LoadEnhancementChoices(const std::shared_ptr<EpisodeNode>& node, bool isOpen)
{
    // Fetched once and used for the rows, the headers and the count, so that these three agree.
    const std::vector<EnhancementData> certain = node->CertainEnhancements();
    const size_t choices = node->m_EnhancementChoices.size();
    PanelPopUpEnhancementChoicesObject::AddActive(*gridEnhancementDefault, certain);
    PanelPopUpEnhancementChoicesObject::AddChoices(*gridEnhancement, node, isOpen);
    // Each header is shown or hidden together with its grid. A node with two certain enhancements
    // and no choices shows only the first pair, and the method returns 2.
    for (const auto& part : {&defaultEnhancementHeader->Object(), &gridEnhancementDefault->Object()})
        part->SetActive(!certain.empty());
    for (const auto& part : {&choiceEnhancementHeader->Object(), &gridEnhancement->Object()})
        part->SetActive(choices > 0);
    // The grids are laid out here, before ShowPopup lays out the table around them.
    gridEnhancementDefault->Reposition();
    gridEnhancement->Reposition();
    return static_cast<int>(certain.size() + choices);
}

// Keeps the highlighted tab and the visible part in step; exactly one of the two parts is shown.
// It reports nothing, so callers use TellOfTab as well.
void PanelPopupAbilityEnhancement::Toggle(bool ability)
{
    tabs->Highlight(ability ? 0 : 1);
    objAbility->SetActive(ability);
    objEnhancement->SetActive(!ability);
}
