// Whom the player meets next in the story, as a tester wants it: who, with how many stars, and how he fights.
// He always fights by himself: nobody else sits at this device.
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
    Ref<TextInput> m_inputAIDifficulty; // in percent

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnCharacterTypeChanged();
    void AssignSelectedCharacter();

private:
    std::vector<std::vector<const CharacterDetails*>> m_wrestlers; // each with all the stars that he may have
};
