// The members of the player's alliance. Its leaders can look for new ones here.
#pragma once

#include "screens/alliance/PanelMenuAllianceBase.h"

class Grid;
class Label;
class ScrollView;

class PanelMenuAllianceMembers : public PanelMenuAllianceBase
{
public:
    Ref<ScrollView> scrollMembers;
    Ref<Grid> gridMembers;
    Ref<Label> labelMembersTotal;

    void Describe(Fields& f) override;
    void OnButton_Search();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void LoadMembers();
};
