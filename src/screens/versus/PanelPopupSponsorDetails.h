// Before his first match in an event of a sponsor the player says who he is: prizes that aren't of the game have to
// reach him somehow. What he types goes to the sponsor's server when he presses "Register", and is written down nowhere
// else.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <functional>
#include <memory>

class EventData;
class Label;
class TextInput;
class Widget;

class PanelPopupSponsorDetails : public PopUpBase
{
public:
    Ref<Label> labelNameTitle, labelEmailTitle, labelPhoneTitle;
    Ref<TextInput> inputName, inputEmail, inputPhone;
    Ref<Widget> buttonRegister;
    Color colorInvalid, colorValid; // of the titles, while a field is empty and once it isn't

    void Describe(Fields& f) override;
    void ShowPopup(std::shared_ptr<EventData> event, std::function<void()> onRegistered);
    void OnChangedDetails();
    void OnButton_Register();
    void OnButton_Info();

private:
    void Send();

    std::shared_ptr<EventData> _data;
    std::function<void()> m_onRegistered;
};
