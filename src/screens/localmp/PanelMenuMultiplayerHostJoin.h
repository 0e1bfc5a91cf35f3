// Lets the player host a match for somebody nearby, or join one. The lobby does the rest.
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
