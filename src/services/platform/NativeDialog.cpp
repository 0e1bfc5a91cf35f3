#include "services/platform/NativeDialog.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"

void NativeDialog::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, labelMessage, gridButtons, buttonPositive, buttonNegative, buttonNeutral,
            &NativeDialog::OnButton_Positive, &NativeDialog::OnButton_Negative, &NativeDialog::OnButton_Neutral);
    SKIPPED(f, m_isCancellable, m_answer);
}

static void SetCaption(Button& button, const std::string& caption)
{
    button.Object().SetActive(!caption.empty());
    button.Object().GetInChildren<Label>(true)->SetText(caption);
}

void NativeDialog::Show(const Question& question, Answer answer)
{
    auto dialog = Templates::Make<NativeDialog>("Native/NativeDialog", UiRoot::Get().Object());
    dialog->m_answer = std::move(answer);
    dialog->m_isCancellable = question.isCancellable;
    dialog->labelTitle->SetText(question.title);
    dialog->labelMessage->SetText(question.message);
    bool hasButton =
        !question.positiveButton.empty() || !question.negativeButton.empty() || !question.neutralButton.empty();
    SetCaption(*dialog->buttonPositive, hasButton ? question.positiveButton : Texts::Get("k_BUTTON_OK"));
    SetCaption(*dialog->buttonNegative, question.negativeButton);
    SetCaption(*dialog->buttonNeutral, question.neutralButton);
    dialog->gridButtons->Reposition();
}

bool NativeDialog::IsOnTop() const
{
    const SceneObject& screen = *Object().Parent();
    for (int later = Object().SiblingIndex() + 1; later < screen.ChildCount(); ++later)
        if (screen.Child(later).Get<NativeDialog>()) return false;
    return true;
}

void NativeDialog::OnFrame()
{
    auto* keyboard = Input::Current<Keyboard>();
    if (!keyboard || !keyboard->Get(Key::Escape).WasPressed() || !IsOnTop()) return;
    if (m_isCancellable)
        Close(DialogButton::BACK_BUTTON);
    else if (m_answer)
        m_answer(DialogButton::BACK_BUTTON);
}

void NativeDialog::Close(DialogButton button)
{
    Answer answer = std::exchange(m_answer, {});
    Object().Destroy();
    if (answer) answer(button);
}
