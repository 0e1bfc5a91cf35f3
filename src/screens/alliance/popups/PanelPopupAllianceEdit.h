// The form in which the leader changes an alliance's description, crest, country and type. Its name and tag can't be
// changed.
#pragma once

#include "backend/async/QV_Enums.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/popups/PopUpBase.h"

class Label;
class Picture;
class TextInput;

class PanelPopupAllianceEdit : public PopUpBase
{
public:
    Ref<Picture> textureIcon, textureCountry;
    Ref<Label> labelName, labelDescriptionLimit, labelCountryCode, inputType;
    Ref<TextInput> inputDescription;

    void Describe(Fields& f) override;
    void ShowPopup(const AllianceManager::Clan& clan);
    void OnClanDescChange(const std::string& text);
    void OnCountryFilter(const std::string& country);
    void OnIconSelect(int index, const std::string& icon);
    void OnButton_Toggle();
    void OnButton_IconSelect();
    void OnButton_FlagSelect();
    void OnButton_Update();

private:
    /// Returns the form's values, under the names that the servers use.
    AllianceManager::Attributes FormValues() const;

    // the values when the popup opened: only changed ones are sent, since another device may change the others
    // meanwhile
    AllianceManager::Attributes m_before;
    std::string selectedCountryCode;
    ClanPrivacy selectedClantype = ClanPrivacy::open;
    int selectedIconIndex = 0;
};
