// Finds players by their names. A tap offers what can be done with one; leaders can invite them.
#pragma once

#include "backend/async/QV_AsyncMultiplayer.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class ScrollView;
class TextInput;

class PanelPopupAllianceUserSearch : public PopUpBase
{
public:
    Ref<TextInput> inputUserName;
    Ref<ScrollView> scrollUsers;
    Ref<Grid> gridUsers;
    Ref<Label> labelEmpty;

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnButton_Search();

private:
    using Users = std::vector<QV_AsyncMultiplayer::User>;
    void Show(const Users& users, bool isAnswered);
};
