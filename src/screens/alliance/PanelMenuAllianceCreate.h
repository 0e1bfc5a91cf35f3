// Founds an alliance: a name, a tag, a crest and a country, and what it fights for.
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
    Ref<SceneObject> buttonCost; // bright as soon as everything is there
    Ref<PriceTag> priceCost;

    void Describe(Fields& f) override;
    void OnClanNameChange(const std::string& text);
    void OnClanTagChange(const std::string& text);
    void OnClanDescChange(const std::string& text);
    void OnIconSelected(int index, const std::string& icon);
    void OnCountryFilter(const std::string& country);
    // On to the next one, as Enter or the tick of the letters on the screen mean it: neither pays.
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
    /// What is wrong with them, in words; empty where nothing is.
    std::string ProblemOfFields() const;
    void AttemptSearchForCreation();
    void CreateClan();

    ClanPrivacy selectedClantype = ClanPrivacy::open;
    int selectedIconIndex = 0;
    std::string selectedCountryCode;
};
