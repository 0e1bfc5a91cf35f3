/*
 * Fills a question popup from a Question and shows one of the two forms of the right button. The
 * presses are handled by PopUpBase, which passes them to the callback.
 */
#include "ui/framework/popups/PanelPopupYesNo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"

LISTED_COMPONENT(PanelPopupYesNo);

void PanelPopupYesNo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, labelButtonLeft, labelButtonRightNegative, labelButtonRightPositive,
            objButtonNegative, objButtonPositive, objAlert, buttonClose);
}

void PanelPopupYesNo::ShowPopup(const Question& question)
{
    // Takes the text for the key only if the given text is empty.
    auto either = [](const std::string& text, const char* key) { return text.empty() ? Texts::Get(key) : text; };
    labelTitle->SetText(question.title);
    labelInfo->SetText(question.info);
    if (objAlert) objAlert->SetActive(question.enableAlert);
    labelButtonLeft->SetText(either(question.left, "k_BUTTON_NO"));
    // Both forms get the same text, so the choice between them below doesn't affect it.
    for (const Ref<Label>& label : {labelButtonRightNegative, labelButtonRightPositive})
        label->SetText(either(question.right, "k_BUTTON_YES"));
    objButtonNegative->SetActive(!question.positive);
    objButtonPositive->SetActive(question.positive);
    buttonClose->SetActive(question.hasCloseButton);
}
