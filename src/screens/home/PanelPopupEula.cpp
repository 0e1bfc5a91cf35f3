/*
 * Shows the legal texts either for agreement or only for reading, depending on whether the popup
 * has a callback, and opens the links in them.
 */
#include "screens/home/PanelPopupEula.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Browser.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Table.h"

LISTED_COMPONENT(PanelPopupEula);

void PanelPopupEula::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, table, labelEulaTermsInfo, labelEulaEndUserInfo, labelEulaPrivacyInfo, labelButtonRight,
            &PanelPopupEula::OnButton_URL);
}

// The callback must be set before this runs, since the button's text is chosen here once.
void PanelPopupEula::ShowPopup() { labelButtonRight->SetText(Texts::Get(callback ? "k_EULA_ACCEPT" : "k_BUTTON_OK")); }

void PanelPopupEula::OnButton_Right()
{
    if (callback)
        PopUpBase::OnButton_Right();
    else
        OnButton_Close();
}

void PanelPopupEula::OnButton_URL()
{
    // Each label is asked for a link under the pointer; an empty address means that the tap missed
    // its links.
    for (const Ref<Label>& label : {labelEulaTermsInfo, labelEulaEndUserInfo, labelEulaPrivacyInfo})
        if (const std::string address = label->LinkAt(UiPointer::WorldPosition()); !address.empty())
            Browser::Open(address);
}
