// Asks for the player's contact data before the first match in a sponsor's event, since prizes outside the game have to
// be delivered. The data go to the sponsor's server when the player presses "Register", and are saved nowhere else.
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
    Color colorInvalid, colorValid; // colours of a field's title, while the field is empty and once it is filled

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
