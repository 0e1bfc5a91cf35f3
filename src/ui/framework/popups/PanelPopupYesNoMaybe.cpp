/*
 * Copies a question's texts to the popup's labels and shows or hides the cross. The buttons are
 * left to PopUpBase, which reports them to the callback as a left, center or right click.
 */
#include "ui/framework/popups/PanelPopupYesNoMaybe.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"

LISTED_COMPONENT(PanelPopupYesNoMaybe);

void PanelPopupYesNoMaybe::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, labelButtonLeft, labelButtonCenter, labelButtonRight, buttonClose);
}

void PanelPopupYesNoMaybe::ShowPopup(const Question& question)
{
    labelTitle->SetText(question.title);
    labelInfo->SetText(question.info);
    labelButtonLeft->SetText(question.left);
    labelButtonCenter->SetText(question.center);
    labelButtonRight->SetText(question.right);
    buttonClose->SetActive(question.hasCloseButton);
}
