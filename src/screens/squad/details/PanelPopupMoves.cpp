/*
 * Builds a list of a wrestler's special moves from a deck, in four sections, and lets a figure
 * beside the list perform the chosen one. ShowPopup filters and sorts the cards of each section
 * and makes a PanelPopupMovesObject for each card, which works out its own icon, partners, fists
 * and damage. A tap on a row runs its onSelect, which leads to Perform; OnOpened takes the same
 * path for the first row. The rows refer to the cards of the deck without owning them, so the deck
 * has to live as long as the rows can be tapped.
 */
#include "screens/squad/details/PanelPopupMoves.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/presentation/LiveMove.h"
#include "fight/texts/AbilityTexts.h"
#include "items/kinds/ePreferredMove.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/shared/LivingGuest.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelPopupMoves);
LISTED_COMPONENT(PanelPopupMovesObject);

void PanelPopupMoves::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelPreferred, scrollMoves, tableMoves, labelSuper, labelSignature, labelTandem,
            labelSpecial, gridSuper, gridSignature, gridTandem, gridSpecial);
    SKIPPED(f, m_heap, m_who);
}
void PanelPopupMovesObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, spriteIcon, gridCharacters, textureCharacter, textureCharacterAlt, labelName, labelDamage, gridStrength);
    MEMBERS(f, &PanelPopupMovesObject::OnButton_Select, &PanelPopupMovesObject::OnButton_SelectAlt,
            &PanelPopupMovesObject::OnButton_Move);
    SKIPPED(f, onSelect, _partners);
}

/// Whether a special move belongs to the wrestler, rather than to a kind of match.
static bool IsOwn(const Card& card)
{
    // Moves tied to any other kind of match count as the wrestler's own, so a new kind whose moves
    // everybody gets must be added here.
    constexpr eMatchType everybodys[] = {eMatchType::EVENT_A, eMatchType::LADDER, eMatchType::EVENT_B};
    return card.isSpecial() && !Contains(everybodys, card.m_isMatchSpecificMove);
}

// Leaves out tandem moves, whatever their tier, so that a tandem signature appears in the tandem
// section and not in two sections.
static bool IsAlone(const Card& card, eCardTier tier) { return card.m_specialTier == tier && !card.m_isTandemTagMove; }

static std::string NameOf(const Card& card)
{
    const std::string name = Texts::Get(card.m_name);
    return card.m_isStolenSignature ? Texts::Format("k_MOVE_STOLEN", name) : name;
}

std::vector<std::string> PanelPopupMoves::SignaturesOf(const Deck& deck)
{
    std::vector<std::string> names;
    for (const auto& [key, card] : deck.m_cardDict)
        if (IsOwn(*card) && IsAlone(*card, eCardTier::SP_SIGNATURE)) names.push_back(NameOf(*card));
    return names;
}

// The deck is made in the member heap, not in a local one, because the rows keep using its cards
// after this function returns.
void PanelPopupMoves::ShowPopup(const CharacterDetails& details)
{
    ShowPopup(details, *PlayerDeck::GetDeckForKey(m_heap, details));
}

void PanelPopupMoves::ShowPopup(const CharacterDetails& details, const Deck& deck)
{
    using enum eCardTier;
    // A copy, because Perform needs the wrestler long after the caller's object may be gone.
    m_who = std::make_shared<CharacterDetails>(details);
    LivingGuest::GuestBeside(*this).Show(details);
    labelTitle->SetText(details.GetNameDisplay() + ": " + Texts::Get("k_MOVES"));
    labelPreferred->SetText(
        Texts::Format("k_PREFERRED_MOVE_" + EnumText(details.m_PreferredMove),
                      GameTexts::GetGameplayAbilityValuePercent(details.GetPreferredMoveMultiplier(), true)));
    // Fills one section: picks the own cards that pass the test, makes a row for each, and hides
    // both title and grid if there are none.
    const auto list = [&](Label& title, Grid& grid, const std::function<bool(const Card&)>& belongs) {
        std::vector<const Card*> cards;
        for (const auto& [key, card] : deck.m_cardDict)
            if (IsOwn(*card) && belongs(*card)) cards.push_back(card.Get());
        // Weakest first. Moves with equal damage keep the order they have in the deck.
        std::ranges::stable_sort(cards, {}, [&](const Card* card) { return card->GetDamage(false, false, details); });
        const auto rows = Templates::MakeMany<PanelPopupMovesObject>("03_UI_Assets/Prefabs/Popup/PanelPopupMovesObject",
                                                                     grid.Object(), cards.size(), "Move_{0:D2}");
        for (size_t i = 0; i < rows.size(); ++i) {
            rows[i]->EnableMove(details, *cards[i]);
            // The references are bound to the card and the row themselves, not to the elements of
            // the two local vectors, so they stay valid when those vectors are gone.
            rows[i]->onSelect = [this, &card = *cards[i], &row = *rows[i]] { Perform(card, row); };
        }
        title.Object().SetActive(!rows.empty());
        grid.Object().SetActive(!rows.empty());
        grid.Reposition();
    };
    const auto alone = [](eCardTier tier) { return [tier](const Card& card) { return IsAlone(card, tier); }; };
    list(*labelSuper, *gridSuper, alone(SP_SUPER));
    list(*labelSignature, *gridSignature, alone(SP_SIGNATURE));
    // SignaturesOf applies the same tests as the section above, so its size equals the number of
    // rows there. From two signatures on, the title changes.
    if (SignaturesOf(deck).size() > 1) labelSignature->SetText(Texts::Get("k_ABILITIES_MOVES_TURNS"));
    // Takes tandem moves of every tier but TAG_TRANSITION, so such a transition appears in no
    // section.
    list(*labelTandem, *gridTandem,
         [](const Card& card) { return card.m_isTandemTagMove && card.m_specialTier != TAG_TRANSITION; });
    list(*labelSpecial, *gridSpecial,
         [&](const Card& card) { return alone(SP_CHARGE)(card) || alone(SP_SHARED)(card); });
    // Has to follow the four sections, since hiding empty ones changes the layout. The scroll
    // position is reset once the table has its new size.
    tableMoves->Reposition();
    scrollMoves->ResetPosition();
}

/// Shows the first move. In narrow windows, where the wrestler has no room beside the list, no move can be chosen.
void PanelPopupMoves::OnOpened()
{
    const auto rows = tableMoves->Object().GetAllInChildren<PanelPopupMovesObject>();
    // The picture of the figure being enabled serves as the sign that there is room for it.
    const bool hasRoom = LivingGuest::GuestBeside(*this).Get<Picture>()->IsEnabled();
    for (const auto* row : rows) row->Object().Get<TouchArea>()->SetEnabled(hasRoom);
    if (hasRoom && !rows.empty()) rows.front()->onSelect();
}

void PanelPopupMoves::Perform(const Card& card, const PanelPopupMovesObject& row)
{
    // Goes through the rows of all sections, so the mark also leaves a row chosen earlier in
    // another section.
    for (auto* each : tableMoves->Object().GetAllInChildren<PanelPopupMovesObject>()) each->Mark(each == &row);
    // Reuses the component from the move before, so that repeated taps don't pile up several on
    // the figure.
    LivingGuest::GuestBeside(*this).Object().GetOrAdd<LiveMove>().Show(*m_who, card);
}

void PanelPopupMovesObject::Mark(bool isChosen)
{
    Object().Get<Sprite>()->SetSpriteName(isChosen ? "RowSelected" : "Row");
}

/// Whether the wrestler prefers this kind of moves, and so does more damage with them than other wrestlers.
static bool IsPreferred(const CharacterDetails& character, const Card& card)
{
    // Compares the damage with that of a copy that prefers nothing. If the move does 1.5 with the
    // preference and 1.2 without it, it is preferred; equal values mean that the preference has no
    // effect on this card.
    CharacterDetails another = character;
    another.m_PreferredMove = ePreferredMove::NONE;
    return card.GetWholeDamage(character) > card.GetWholeDamage(another);
}

/// Shows the partners whom the move needs. Two partners share the room of one picture. False if there is nobody to
/// show.
bool PanelPopupMovesObject::EnableCharacters(const std::vector<eCharacterNames>& partners)
{
    constexpr size_t most = 6; // a move with more partners than this works with anybody, so it shows none
    const std::array pictures{textureCharacter, textureCharacterAlt};
    for (size_t i = 0; i < pictures.size(); ++i) {
        // With one partner, the second picture stays hidden. With seven or more, both do, and the
        // caller falls back to the icon.
        const bool isShown = i < partners.size() && partners.size() <= most;
        _partners[i] = isShown
                           ? Warehouse::Current().m_CharMasterCollection.GetCharacterOfLowestRarity(partners[i], false)
                           : nullptr;
        // A partner who isn't found in the collection is null and is treated like a missing one.
        pictures[i]->Object().SetActive(_partners[i] != nullptr);
        if (_partners[i]) pictures[i]->SetTexture(PanelMenuSquadObject::GetCharacterTexture(_partners[i]));
    }
    gridCharacters->Object().SetLocalScale(Vec3(partners.size() > 1 ? 0.5f : 1.0f));
    gridCharacters->Reposition();
    return _partners[0] || _partners[1];
}

void PanelPopupMovesObject::ShowNameOfPartner(size_t index) const
{
    const std::array pictures{textureCharacter, textureCharacterAlt};
    // A hidden picture has no partner behind it, hence no name to show.
    if (!_partners[index]) return;
    PanelTooltip::AttemptShowTooltip(pictures[index]->Object(), _partners[index]->GetNameDisplay(),
                                     {.offset = 60.0f, .width = 304, .hue = 0.5f, .seconds = 2.0f, .fontSize = 34});
}

/// Lights a fist for each half of the wrestler's power that the move does as damage.
void PanelPopupMovesObject::ShowStrength(float damage)
{
    constexpr float pale = 0.18f;
    const SceneObject& fists = gridStrength->Object();
    // A damage of 1.2 gives 2.4, rounded to 2 fists. A damage of 0.1 would give 0, but at least
    // one is lit, and a very strong move lights no more than there are. The grid must have at
    // least one fist, because clamp needs an upper limit no lower than 1.
    const int lit = std::clamp(ToInt(std::round(2.0f * damage)), 1, fists.ChildCount());
    for (int i = 0; i < fists.ChildCount(); ++i) fists.Child(i).Get<Sprite>()->SetAlpha(i < lit ? 1.0f : pale);
}

void PanelPopupMovesObject::EnableMove(const CharacterDetails& details, const Card& card)
{
    // Other moves pass an empty list, which also clears the partners and pictures of the row. A
    // teammate list on a card that is no tandem move is thus ignored.
    const bool hasPartners =
        EnableCharacters(card.m_isTandemTagMove ? card.m_teamMate : std::vector<eCharacterNames>());
    spriteIcon->SetEnabled(!hasPartners);
    spriteIcon->SetSpriteName(PanelGameSpecialObject::GetIcon(card));
    labelName->SetText(NameOf(card));
    labelName->SetGradient(IsPreferred(details, card));

    ShowStrength(card.GetWholeDamage(details));
    // The card's damage is a factor, so it is multiplied by the wrestler's power including the
    // synergy boost.
    const float strength = details.m_Damage + details.m_MySynergyBoost.m_fDamage;
    // The cast drops the fraction: a factor of 1.25 and a power of 1001 give 1251.25, shown as
    // 1251.
    const int once = static_cast<int>(card.GetWholeDamage(details) * strength);
    // A move that goes on while the button is held shows a range, from one round to all of them.
    // With 200 for one round and a CIRCLE_COUNT of 4, there are 5 rounds and the range is 200 to
    // 1000. The upper end multiplies the already truncated number.
    const int rounds = GameVariables::Instance().GameplayVariables.CIRCLE_COUNT + 1;
    labelDamage->SetText(card.m_loopDamageMove ? Texts::Fill("{0:n0} - {1:n0}", once, once * rounds)
                                               : Texts::Fill("{0:n0}", once));
}
