// Lists a wrestler's special moves, the most expensive kinds first, with the strength of each. Moves of the wrestler's
// preferred kind shine. Beside the list, the wrestler performs the chosen one.
#pragma once

#include "engine/base/Heap.h"
#include "items/kinds/eCharacterNames.h"
#include "ui/framework/popups/PopUpBase.h"

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class Card;
class CharacterDetails;
class Deck;
class Grid;
class Label;
class Picture;
class ScrollView;
class Sprite;
class Table;

/// One special move.
class PanelPopupMovesObject : public Component
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Grid> gridCharacters; // the partners whom the move needs, in place of the icon
    Ref<Picture> textureCharacter, textureCharacterAlt;
    Ref<Label> labelName, labelDamage;
    Ref<Grid> gridStrength; // five fists, of which as many are lit as the move is strong
    std::function<void()> onSelect;

    void Describe(Fields& f) override;
    void EnableMove(const CharacterDetails& details, const Card& card);
    void Mark(bool isChosen);
    void OnButton_Move() { onSelect(); }
    /// These functions show the name of a partner whose picture the player has tapped.
    void OnButton_Select() { ShowNameOfPartner(0); }
    void OnButton_SelectAlt() { ShowNameOfPartner(1); }

private:
    bool EnableCharacters(const std::vector<eCharacterNames>& partners);
    void ShowNameOfPartner(size_t index) const;
    void ShowStrength(float damage);

    std::array<const CharacterDetails*, 2> _partners{};
};

class PanelPopupMoves : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelPreferred;
    Ref<ScrollView> scrollMoves;
    Ref<Table> tableMoves;
    // The title of each section, and the list below it
    Ref<Label> labelSuper, labelSignature, labelTandem, labelSpecial;
    Ref<Grid> gridSuper, gridSignature, gridTandem, gridSpecial;

    void Describe(Fields& f) override;
    void ShowPopup(const CharacterDetails& details);
    /// Lists the moves of the deck that the wrestler has in a running fight.
    void ShowPopup(const CharacterDetails& details, const Deck& deck);
    /// Returns the names of the signature moves in a deck.
    static std::vector<std::string> SignaturesOf(const Deck& deck);

protected:
    void OnOpened() override;

private:
    void Perform(const Card& card, const PanelPopupMovesObject& row);

    Heap m_heap; // of the cards, unless they belong to a running fight
    std::shared_ptr<const CharacterDetails> m_who;
};
