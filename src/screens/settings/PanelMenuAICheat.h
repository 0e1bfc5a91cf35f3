// A tool for testers: sets the next opponent of the story, his stars and his way of fighting. The computer always
// controls him, since nobody else plays at this device.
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
    std::vector<std::vector<const CharacterDetails*>> m_wrestlers; // each wrestler in all his variants of stars
};
