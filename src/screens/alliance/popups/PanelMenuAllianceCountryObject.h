// A country in PanelPopupCountrySelect: its flag and its two letters.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class Label;
class Picture;
enum class eCountryCode : int;

class PanelMenuAllianceCountryObject : public Component
{
public:
    Ref<Picture> textureCountry;
    Ref<Label> labelCountry;

    void Describe(Fields& f) override;
    void EnableCountryItem(eCountryCode country);
    void OnButton_CountrySelect();

private:
    std::string countryName;
};
