// Lets the player choose a country, for an alliance or for a search.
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
    /// Receives the country's two letters.
    using CountryCallback = std::function<void(const std::string& country)>;

    Ref<UIGridWrap> gridWrapCountry;

    void Describe(Fields& f) override;
    /// Opens the popup. `showGlobal`: also offers an entry for all countries.
    void ShowPopup(CountryCallback callback, bool showGlobal);
    void OnCountryFilter(const std::string& country);

private:
    CountryCallback _callback;
};
