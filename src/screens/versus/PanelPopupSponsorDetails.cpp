/*
 * Collects a name, an email address and a phone number, and sends them for the event's league.
 * ShowPopup has to come first: it stores the event and the callback that Send needs, and fills the
 * inputs with what was typed before. Each change updates the titles and the button, while a press
 * on the button checks the inputs again, stores them trimmed and sends them. The callback runs
 * only once the answer says that the data were taken.
 */
#include "screens/versus/PanelPopupSponsorDetails.h"

#include "core/helpers/OfPlayer.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "online/LeaguePromo.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupSponsorDetails);

/// What the player has typed, kept in memory for another try. Personal data aren't saved.
static const OfPlayer<LeaguePromo::Details> typed;

void PanelPopupSponsorDetails::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelNameTitle, labelEmailTitle, labelPhoneTitle, inputName, inputEmail, inputPhone, buttonRegister,
            colorInvalid, colorValid);
    MEMBERS(f, &PanelPopupSponsorDetails::OnChangedDetails, &PanelPopupSponsorDetails::OnButton_Register,
            &PanelPopupSponsorDetails::OnButton_Info);
    SKIPPED(f, _data, m_onRegistered);
}

void PanelPopupSponsorDetails::ShowPopup(std::shared_ptr<EventData> event, std::function<void()> onRegistered)
{
    _data = std::move(event);
    m_onRegistered = std::move(onRegistered);
    inputName->SetValue(typed->name, false);
    inputEmail->SetValue(typed->email, false);
    inputPhone->SetValue(typed->phone, false);
    OnChangedDetails();
}

// Trimmed first, so that blanks alone don't count as an entry.
static bool IsFilled(const TextInput& input) { return !Text::Trim(input.Value()).empty(); }

void PanelPopupSponsorDetails::OnChangedDetails()
{
    bool isWhole = true;
    for (const auto& [title, input] : {std::pair(labelNameTitle, inputName), std::pair(labelEmailTitle, inputEmail),
                                       std::pair(labelPhoneTitle, inputPhone)}) {
        title->SetColor(IsFilled(*input) ? colorValid : colorInvalid);
        // No early exit at an empty input, since the remaining titles still need their colour.
        isWhole &= IsFilled(*input);
    }
    MainButton::ShowReady(*buttonRegister, isWhole);
}

void PanelPopupSponsorDetails::OnButton_Register()
{
    // Reports just the first empty input, in this order. For a missing address, the texts are
    // k_POP_SPONSOR_EMAIL_INVALID and the same key with _DESC.
    for (const auto& [input, field] :
         {std::pair(inputName, "NAME"), std::pair(inputEmail, "EMAIL"), std::pair(inputPhone, "PHONE")}) {
        if (IsFilled(*input)) continue;
        const std::string key = Text::Format("k_POP_SPONSOR_{0}_INVALID", field);
        Popups::Open<PanelPopupOk>(Texts::Get(key), Texts::Get(key + "_DESC"), false);
        return;
    }
    *typed = {Text::Trim(inputName->Value()), Text::Trim(inputEmail->Value()), Text::Trim(inputPhone->Value())};
    // Comes after the assignment, because Send reads typed and not the inputs.
    Send();
}

void PanelPopupSponsorDetails::Send()
{
    // After a refusal the popup stays open with its inputs, so the player can press the button
    // again.
    const auto onAnswer = Bind(this, [this](bool isTaken) {
        if (!isTaken) {
            Popups::Open<PanelPopupOk>(Texts::Get("k_POP_ERROR_HEADER"), Texts::Get("k_POP_SPONSOR_NOT_SENT"), false);
            return;
        }
        ClosePopup(true);
        m_onRegistered();
    });
    LeaguePromo::SendContactDetails(*_data->league, *typed, PanelConnecting::WithOverlay(onAnswer, ""));
}

void PanelPopupSponsorDetails::OnButton_Info()
{
    PanelPopupOk::OpenLong(Texts::Get("k_POP_SPONSOR_INFO_TITLE"), Texts::Get("k_POP_SPONSOR_INFO_DESC"));
}
