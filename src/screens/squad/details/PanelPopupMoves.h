// A wrestler's special moves, the dearest kinds first, with the damage that each does in his hands. Those that he is
// best at shine.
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

/// One of them.
class PanelPopupMovesObject : public Component
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Grid> gridCharacters; // the partners whom it takes, in place of the icon
    Ref<Picture> textureCharacter, textureCharacterAlt;
    Ref<Label> labelName, labelDamage;

    void Describe(Fields& f) override;
    void EnableMove(const CharacterDetails& details, const Card& card);
    /// Their names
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
    // Each with its title
    Ref<Label> labelSuper, labelSignature, labelTandem, labelSpecial;
    Ref<Grid> gridSuper, gridSignature, gridTandem, gridSpecial;

    void Describe(Fields& f) override;
    void ShowPopup(const CharacterDetails& details);
    /// Lists the cards that he was dealt for the fight that he is in.
    void ShowPopup(const CharacterDetails& details, const Deck& deck);
    /// The names of his signature moves.
    static std::vector<std::string> SignaturesOf(const Deck& deck);
};
