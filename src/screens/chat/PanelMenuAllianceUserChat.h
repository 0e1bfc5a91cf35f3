// The list of the player's private chats. A tap opens one.
#pragma once

#include "ui/framework/PanelBase.h"

class Grid;
class ScrollView;

class PanelMenuAllianceUserChat : public PanelBase
{
public:
    Ref<ScrollView> scrollUserChats;
    Ref<Grid> gridUserChats;
    Ref<SceneObject> objNoChats;

    void Describe(Fields& f) override;
    void OnButton_SearchUsers();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void RefreshUserChats();
};
