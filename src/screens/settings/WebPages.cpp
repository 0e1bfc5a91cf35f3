/*
 * Looks up a button's name in a fixed table of settings and returns the address found there after
 * a check.
 */
#include "screens/settings/WebPages.h"

#include "engine/net/WebAddress.h"
#include "services/utilities/ServiceSettings.h"

#include <algorithm>

std::string WebPages::AddressOf(std::string_view page)
{
    static constexpr std::pair<std::string_view, std::string ServiceSettings::*> pages[] = {
        {"Support", &ServiceSettings::supportUrl}, {"Faq", &ServiceSettings::faqUrl},
        {"Help", &ServiceSettings::helpUrl},       {"Follow", &ServiceSettings::followUrl},
        {"Visit", &ServiceSettings::visitUrl},     {"Watch", &ServiceSettings::watchUrl},
        {"Like", &ServiceSettings::likeUrl},       {"Privacy", &ServiceSettings::privacyUrl}};
    // The table holds pointers to members, so the address is read from the current settings at
    // each call and isn't kept here.
    const auto* known = std::ranges::find(pages, page, [](const auto& each) { return each.first; });
    return known == std::end(pages) ? "" : WebAddress::OnlySafe(ServiceSettings::Get().*known->second);
}
