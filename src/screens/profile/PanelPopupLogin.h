// The player says what he wants to be called. Opened with the template "PanelPopupLogin".
#pragma once

#include "ui/framework/PopUpBase.h"

class Label;
class TextInput;

// At rest: accounts at the server, and signing in through a social network.
class PanelPopupLogin : public PopUpBase
{
public:
    Ref<Label> labelInfo;  // what is wrong with the name
    Ref<Label> labelLimit; // how long it may be
    Ref<TextInput> inputName;
    Ref<SceneObject> buttonCreate;

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnNameChanged(const std::string& name);
    void OnButton_Create();

private:
    void ShowLoginMessage(const std::string& message, bool isGood);
};
