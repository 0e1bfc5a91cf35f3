// The player chooses a country: his alliance's, or that of the ones he looks for.
//
//     Popups::Open<PanelPopupCountrySelect>(Bind(this, &PanelMenuAllianceCreate::OnCountryFilter), false);
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <functional>
#include <string>

class UIGridWrap;

class PanelPopupCountrySelect : public PopUpBase
{
public:
    /// With its two letters.
    using CountryCallback = std::function<void(const std::string& country)>;

    Ref<UIGridWrap> gridWrapCountry;

    void Describe(Fields& f) override;
    /// With an entry for all countries, where that is meant.
    void ShowPopup(CountryCallback callback, bool showGlobal);
    void OnCountryFilter(const std::string& country);

private:
    CountryCallback _callback;
};
