/*
 * Fills a form from an alliance, lets other popups change the crest and the country, and sends the
 * servers what differs from the values at opening. The current choices live in members, not in the
 * widgets, apart from the description, which is read from its input. ShowPopup sets every value
 * before it takes a snapshot with FormValues, and OnButton_Update compares a second call of
 * FormValues with it. The popup closes when the update has succeeded, or at once if there was
 * nothing to send.
 */
#include "screens/alliance/popups/PanelPopupAllianceEdit.h"

#include "backend/clans/QV_Clan.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/alliance/popups/PanelPopupAllianceIconSelect.h"
#include "screens/alliance/popups/PanelPopupCountrySelect.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupAllianceEdit);

void PanelPopupAllianceEdit::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, textureIcon, textureCountry, labelName, labelDescriptionLimit, labelCountryCode, inputType,
            inputDescription);
    MEMBERS(f, &PanelPopupAllianceEdit::OnClanDescChange, &PanelPopupAllianceEdit::OnButton_Toggle,
            &PanelPopupAllianceEdit::OnButton_IconSelect, &PanelPopupAllianceEdit::OnButton_FlagSelect,
            &PanelPopupAllianceEdit::OnButton_Update);
    SKIPPED(f, m_before, selectedCountryCode, selectedClantype, selectedIconIndex);
}

void PanelPopupAllianceEdit::ShowPopup(const AllianceManager::Clan& clan)
{
    labelName->SetText(AllianceNames::TagAndName(*clan));
    inputDescription->characterLimit = AsyncAlliance::clanDescsetting.maximumCharacters;
    labelDescriptionLimit->SetText(AllianceNames::LimitText(AsyncAlliance::clanDescsetting));
    inputDescription->SetValue(clan->description, false);
    selectedClantype = clan->privacy;
    inputType->SetText(AllianceNames::PrivacyText(selectedClantype));
    // Goes through the same handlers that the selection popups call, so that a picture and the
    // value behind it are set together.
    const int icon = AlliancePictures::IndexOf(*clan);
    OnIconSelect(icon, AlliancePictures::CrestName(icon));
    OnCountryFilter(clan->country);
    // Must come after all values are set, or untouched ones would count as changed. FormValues
    // trims here as it does later, so a description stored as "Hi " gives "Hi" both times and
    // isn't sent.
    m_before = FormValues();
    untilDestroyed.Add(AllianceManager::OnSucceeded, this, [this](const AllianceManager::Success& success) {
        // after a refusal the popup stays open, so that the player can correct the text
        if (success.api == AllianceManager::API::UpdateClanInfo) ClosePopup(true);
    });
}

void PanelPopupAllianceEdit::OnClanDescChange(const std::string& text)
{
    // Puts the filtered text back into the input, since that is where FormValues and
    // OnButton_Update read it.
    inputDescription->SetValue(AllianceNames::FilterDescription(text));
}

void PanelPopupAllianceEdit::OnCountryFilter(const std::string& country)
{
    selectedCountryCode = country;
    textureCountry->SetTexture(AlliancePictures::Flag(country));
    labelCountryCode->SetText(country);
}

void PanelPopupAllianceEdit::OnIconSelect(int index, const std::string& icon)
{
    selectedIconIndex = index;
    textureIcon->SetTexture(AlliancePictures::Crest(icon));
}

void PanelPopupAllianceEdit::OnButton_Toggle()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    // Whatever isn't closed becomes closed, so a type other than these two would also enter the
    // cycle at the first press.
    selectedClantype = selectedClantype == ClanPrivacy::closed ? ClanPrivacy::open : ClanPrivacy::closed;
    inputType->SetText(AllianceNames::PrivacyText(selectedClantype));
}

void PanelPopupAllianceEdit::OnButton_IconSelect()
{
    Popups::Open<PanelPopupAllianceIconSelect>(selectedIconIndex, Bind(this, &PanelPopupAllianceEdit::OnIconSelect));
}
void PanelPopupAllianceEdit::OnButton_FlagSelect()
{
    Popups::Open<PanelPopupCountrySelect>(Bind(this, &PanelPopupAllianceEdit::OnCountryFilter), false);
}

void PanelPopupAllianceEdit::OnButton_Update()
{
    using API = AllianceManager::API;
    // Trimmed before the checks, so that a description of nothing but spaces counts as empty. Both
    // refusals below return without closing, and the player keeps the text.
    const std::string description = Text::Trim(inputDescription->Value());
    if (description.empty())
        return PanelMenuAllianceBase::OnAllianceOkPopup(API::UpdateClanInfo, Texts::Get("k_POP_ALLIANCE_AL_DESC"));
    if (AllianceNames::IsRude(description))
        return PanelMenuAllianceBase::OnAllianceOkPopup(API::UpdateClanInfo,
                                                        Texts::Get("k_POP_ALLIANCE_AL_ERROR_DESC_IN"));
    // Both maps come from FormValues, which returns the same four keys on each call, so at() finds
    // every name. If the country goes from "DE" to "FR" and back to "DE", nothing is recorded as
    // changed.
    AllianceManager::Attributes changed;
    for (const auto& [name, value] : FormValues())
        if (m_before.at(name) != value) changed[name] = value;
    // With changes the popup stays open here; the handler added in ShowPopup closes it after the
    // success.
    changed.empty() ? ClosePopup(true) : AllianceManager::Instance()->EditDescription(changed);
}

AllianceManager::Attributes PanelPopupAllianceEdit::FormValues() const
{
    // All values become strings, so that one comparison serves the four of them and the result can
    // be sent as it is.
    return {{"description", Text::Trim(inputDescription->Value())},
            {"membership", EnumText(selectedClantype)},
            {"country", selectedCountryCode},
            {"customData", AlliancePictures::CustomData(selectedIconIndex)}};
}
