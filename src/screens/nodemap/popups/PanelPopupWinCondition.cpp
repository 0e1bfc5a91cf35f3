/*
 * Searches the fighter's deck for the special on the required button and shows it among the
 * fighter's three tiers of specials. The wanted one is bright and the others are pale, while the
 * guest beside the popup performs the wanted move. ExplainMove serves fights without a certain
 * special and needs only a plain message popup.
 */
#include "screens/nodemap/popups/PanelPopupWinCondition.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/kinds/eMatchType.h"
#include "fight/presentation/LiveMove.h"
#include "fight/texts/GameNames.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/LivingGuest.h"

LISTED_COMPONENT(PanelPopupWinCondition);

void PanelPopupWinCondition::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelAttackType, labelButton, BeginButton, Special1, Special2, Special3, spriteMove1,
            spriteMove2, spriteMove3, labelMoveType1, labelMoveType2, labelMoveType3);
}

// Uses the same titles as ShowPopup, but names the kind of move instead of a card.
void PanelPopupWinCondition::ExplainMove(eMoveType move, bool hasFailed)
{
    Popups::Open<PanelPopupOk>(Texts::Get(hasFailed ? "k_OBJECTIVE_FAILED" : "k_WIN_CONDITION_BUTTON"),
                               Texts::Format(hasFailed ? "k_WIN_CONDITION_FAILED_RETRY_DESC" : "k_WIN_CONDITION_MOVE",
                                             GameTexts::GetLastMoveName(move)),
                               false);
}

/// Returns the first suitable card of a deck; null if there is none.
template <class Suits> static const Card* Find(const Deck& deck, const Suits& suits)
{
    // Cards that are tied to a match type are passed over, even if they suit otherwise.
    for (const auto& [key, card] : deck.m_cardDict)
        if (card->m_isMatchSpecificMove == eMatchType::NONE && suits(*card)) return card.Get();
    return nullptr;
}

void PanelPopupWinCondition::ShowPopup(const Opening& opening)
{
    constexpr float pale = 0.25f;
    // Ties each tier to its widgets, so that one loop can fill all three columns.
    const struct
    {
        eCardTier tier;
        Widget& column;
        Sprite& icon;
        Label& name;
    } specials[] = {{eCardTier::SP_SUPER, *Special1, *spriteMove1, *labelMoveType1},
                    {eCardTier::SP_SIGNATURE, *Special2, *spriteMove2, *labelMoveType2},
                    {eCardTier::SP_SHARED, *Special3, *spriteMove3, *labelMoveType3}};
    // The cards found below belong to the deck made with this heap, so the popup keeps no pointer
    // to them.
    Heap heap;
    const Ptr<Deck> deck = PlayerDeck::GetDeckForKey(heap, opening.fighter);
    // Stays null if no special is on that button. Then all columns are pale, and the guest is
    // shown without a move.
    const Card* wanted =
        Find(*deck, [&](const Card& card) { return card.isSpecial() && card.m_myButton == opening.move; });
    for (const auto& [tier, column, icon, name] : specials) {
        const bool isWanted = wanted && wanted->m_specialTier == tier;
        // The wanted card fills its own column, even if the deck has another card of that tier
        // before it. If it is an SP_SIGNATURE, Special2 shows it at full alpha, while the other
        // two show the first card of their tiers at 0.25.
        const Card* card =
            isWanted ? wanted : Find(*deck, [&](const Card& each) { return each.m_specialTier == tier; });
        column.SetAlpha(isWanted ? 1.0f : pale);
        icon.SetSpriteName(card ? PanelGameSpecialObject::GetIcon(*card) : "");
        name.SetText(card ? Texts::Get(card->m_name) : "");
    }
    LivingGuest::GuestBeside(*this).Show(opening.fighter);
    if (wanted) LivingGuest::GuestBeside(*this).Object().GetOrAdd<LiveMove>().Show(opening.fighter, *wanted);
    const std::string move = wanted ? Texts::Get(wanted->m_name) : "";
    labelTitle->SetText(Texts::Get(opening.hasFailed ? "k_OBJECTIVE_FAILED" : "k_WIN_CONDITION_BUTTON"));
    labelAttackType->SetText(
        Texts::Format(opening.hasFailed ? "k_WIN_CONDITION_FAILED_RETRY_DESC" : "k_WIN_CONDITION_SIGNATURE", move));
    labelButton->SetText(Texts::Get(opening.hasFailed ? "k_WIN_CONDITION_RETRY" : "k_WIN_CONDITION_BEGIN"));
    BeginButton->SetActive(opening.canBegin);
}
