// A tool for testers: sets the next opponent of the story, with the opponent's stars and way of fighting.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <vector>

class CharacterDetails;
class DropDown;
class TextInput;

class PanelMenuAICheat : public PopUpBase
{
public:
    Ref<DropDown> m_characterTypesList, m_rarityList, m_aiBehavourList;
    Ref<TextInput> m_inputAIDifficulty; // how hard the opponent fights, in percent

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnCharacterTypeChanged();
    void AssignSelectedCharacter();

private:
    // for each wrestler, the variants with different stars
    std::vector<std::vector<const CharacterDetails*>> m_wrestlers;
};
