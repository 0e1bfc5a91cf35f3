// The device's own dialog: a question over everything else, with up to three buttons. It stays until it is answered,
// even if scenes change; if there are several, the last one is on top. AndroidUtil opens it.
#pragma once

#include "engine/scene/SceneObject.h"
#include "services/platform/DialogButton.h"

#include <functional>
#include <string>

class Button;
class Grid;
class Label;

class NativeDialog : public Component
{
public:
    struct Question
    {
        std::string title, message;
        /// Texts of the three buttons. Buttons without a text are left out; if all are, there is one with "OK".
        std::string positiveButton, negativeButton, neutralButton;
        bool isCancellable = true; // whether the back key closes the dialog
    };
    using Answer = std::function<void(DialogButton)>;
    static void Show(const Question& question, Answer answer);

    void Describe(Fields& f) override;
    void OnFrame() override;

    void OnButton_Positive() { Close(DialogButton::POSITIVE); }
    void OnButton_Negative() { Close(DialogButton::NEGATIVE); }
    void OnButton_Neutral() { Close(DialogButton::NEUTRAL); }

private:
    void Close(DialogButton button);
    bool IsOnTop() const;

    Ref<Label> labelTitle, labelMessage;
    Ref<Grid> gridButtons;
    Ref<Button> buttonPositive, buttonNegative, buttonNeutral;
    bool m_isCancellable = true;
    Answer m_answer;
};
