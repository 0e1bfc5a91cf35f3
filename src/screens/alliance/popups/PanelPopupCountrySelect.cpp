/*
 * Fills a popup with the countries and hands the chosen one to the callback that came with
 * `ShowPopup`. The list is built anew at each opening, with the preferred countries first and the
 * rest in the order of the enum. A choice ends in `OnCountryFilter`, which uses up the callback
 * and closes the popup.
 */
#include "screens/alliance/popups/PanelPopupCountrySelect.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "screens/alliance/eCountryCode.h"
#include "screens/alliance/popups/PanelMenuAllianceCountryObject.h"
#include "services/remotedata/PluginsManager.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupCountrySelect);

void PanelPopupCountrySelect::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridWrapCountry);
    SKIPPED(f, _callback);
}

/// Returns the countries; those that a remote variable prefers come first.
static std::vector<eCountryCode> Countries(bool showGlobal)
{
    using enum eCountryCode;
    std::vector<eCountryCode> countries;
    if (showGlobal) countries.push_back(GLOBAL);
    // Skips duplicates, so a preferred country isn't listed again when the loop over the whole
    // enum reaches it.
    const auto add = [&](eCountryCode country) {
        if (std::ranges::count(countries, country) == 0) countries.push_back(country);
    };
    // An unknown code gives an empty optional, for which `country > GLOBAL` is false, so it is
    // dropped. GLOBAL itself can't get in this way either.
    for (const std::string& code : Text::Split(PluginsManager::GetVariableValue("CLAN_PREFERRED_COUNTRIES"), ","))
        if (const auto country = EnumFrom<eCountryCode>(code); country > GLOBAL && country < MAX) add(*country);
    for (int code = static_cast<int>(GLOBAL) + 1; code < static_cast<int>(MAX); ++code)
        add(static_cast<eCountryCode>(code));
    return countries;
}

void PanelPopupCountrySelect::ShowPopup(CountryCallback callback, bool showGlobal)
{
    constexpr float window = 552.0f;
    _callback = std::move(callback);
    const std::vector<eCountryCode> countries = Countries(showGlobal);
    // The lambda keeps its own copy of the list, so it can still fill cells after this method has
    // returned.
    Rows::Wrap<PanelMenuAllianceCountryObject>(
        *gridWrapCountry, "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceCountryObject", window,
        static_cast<int>(countries.size()), [countries](PanelMenuAllianceCountryObject& cell, int entry) {
            cell.EnableCountryItem(countries[static_cast<size_t>(entry)]);
        });
}

void PanelPopupCountrySelect::OnCountryFilter(const std::string& country)
{
    // The callback is taken out before it runs, so a second tap can't report another country.
    if (const CountryCallback callback = std::exchange(_callback, nullptr)) callback(country);
    ClosePopup(true);
}
