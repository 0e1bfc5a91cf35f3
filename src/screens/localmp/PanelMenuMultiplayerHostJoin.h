// Two players in reach of each other: one offers a match, the other one joins it. All that follows is the lobby's.
#pragma once

#include "localmp/transports/eMultiplayerConnectionType.h"
#include "ui/framework/PanelBase.h"

class PanelMenuMultiplayerHostJoin : public PanelBase
{
public:
    static void Show(eMultiplayerConnectionType card);

    void OnButton_Host();
    void OnButton_Join();
    void Describe(Fields& f) override;

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    eMultiplayerConnectionType m_card = eMultiplayerConnectionType::NONE;
};
