/*
 * Fills a row with one country and reports a press to the popup around it. The country is kept as
 * text, and this one string serves for the flag and the filter, so EnableCountryItem must run
 * before a press.
 */
#include "screens/alliance/popups/PanelMenuAllianceCountryObject.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/eCountryCode.h"
#include "screens/alliance/popups/PanelPopupCountrySelect.h"

LISTED_COMPONENT(PanelMenuAllianceCountryObject);

void PanelMenuAllianceCountryObject::Describe(Fields& f)
{
    MEMBERS(f, textureCountry, labelCountry, &PanelMenuAllianceCountryObject::OnButton_CountrySelect);
    SKIPPED(f, countryName);
}

void PanelMenuAllianceCountryObject::EnableCountryItem(eCountryCode country)
{
    countryName = EnumText(country);
    textureCountry->SetTexture(AlliancePictures::Flag(countryName));
    // Only the label of GLOBAL is translated; its countryName stays "GLOBAL", which is what the
    // filter receives. AD is shown as "AD".
    labelCountry->SetText(country == eCountryCode::GLOBAL ? Texts::Get("k_ALLIANCE_COUNTRY_GLOBAL") : countryName);
}

void PanelMenuAllianceCountryObject::OnButton_CountrySelect()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    // Outside such a popup, a press plays the sound and does nothing else.
    if (auto* popup = Object().GetInParents<PanelPopupCountrySelect>()) popup->OnCountryFilter(countryName);
}
