// Lists a wrestler's special moves, the most expensive kinds first, with the damage that he does with each. Moves of
// his preferred kind shine.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "ui/framework/popups/PopUpBase.h"

#include <array>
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

    void Describe(Fields& f) override;
    void EnableMove(const CharacterDetails& details, const Card& card);
    /// These functions show the name of a partner whose picture the player has tapped.
    void OnButton_Select() { TellName(0); }
    void OnButton_SelectAlt() { TellName(1); }

private:
    bool EnableCharacters(const std::vector<eCharacterNames>& partners);
    void TellName(size_t index) const;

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
};
