// The wrestlers of a roster in a scrolling list. Opened with the template "PanelPopupRoster".
#pragma once

#include "engine/base/Color.h"
#include "ui/framework/PopUpBase.h"

#include <vector>

class Grid;
class Label;
class ScrollView;

struct RosterEntry
{
    std::string name;
    std::string nickname;
    std::string className;
    Color classColor;
    float power = 0.0f; // 0 to 1
};

class PanelPopupRoster : public PopUpBase
{
public:
    void Describe(Fields& f) override;
    void ShowPopup(const std::string& title, const std::vector<RosterEntry>& entries);

private:
    Ref<Label> labelTitle;
    Ref<Label> labelCount;
    Ref<ScrollView> scrollWrestlers;
    Ref<Grid> gridWrestlers;
};
