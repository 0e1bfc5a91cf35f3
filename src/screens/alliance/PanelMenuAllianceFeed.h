// What has happened in the player's alliance lately, and who would like to join it.
#pragma once

#include "screens/alliance/PanelMenuAllianceBase.h"

class Label;
class ScrollView;
class Table;

// At rest: the members' chat, which will have its place below.
class PanelMenuAllianceFeed : public PanelMenuAllianceBase
{
public:
    Ref<ScrollView> scrollChat;
    Ref<Table> tableChat;
    Ref<Label> labelEmpty;

    void Describe(Fields& f) override;

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void RefreshChat(bool goesToEnd);
};
