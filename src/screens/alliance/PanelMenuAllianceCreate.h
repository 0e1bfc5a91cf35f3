// The form for founding an alliance: its name, tag, crest, country and description.
#pragma once

#include "backend/async/QV_Enums.h"
#include "screens/alliance/PanelMenuAllianceBase.h"

class Label;
class Picture;
class PriceTag;
class TextInput;

class PanelMenuAllianceCreate : public PanelMenuAllianceBase
{
public:
    Ref<Picture> textureIcon, textureCountry;
    Ref<TextInput> inputName, inputTag, inputDescription;
    Ref<Label> labelNameLimit, labelTagLimit, labelDescriptionLimit, labelCountryCode, inputType;
    Ref<SceneObject> buttonCost; // the button that founds the alliance; dim until the form is complete
    Ref<PriceTag> priceCost;

    void Describe(Fields& f) override;
    void OnClanNameChange(const std::string& text);
    void OnClanTagChange(const std::string& text);
    void OnClanDescChange(const std::string& text);
    void OnIconSelected(int index, const std::string& icon);
    void OnCountryFilter(const std::string& country);
    // Leads to the next field, when the Enter key or the tick of the on-screen keyboard is pressed. These keys don't
    // create the alliance, since that costs money.
    void OnNameDone();
    void OnTagDone();
    void OnDescriptionDone();
    void OnButton_Type();
    void OnButton_Icon();
    void OnButton_FlagSelect();
    void OnButton_Create();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void ShowLimits();
    void ValidateInput();
    /// Says what is wrong with the form; empty if it is complete.
    std::string ProblemOfFields() const;
    void AttemptSearchForCreation();
    void CreateClan();

    ClanPrivacy selectedClantype = ClanPrivacy::open;
    int selectedIconIndex = 0;
    std::string selectedCountryCode;
};
