// What other players have given him lies in his inventory at the servers. The game takes it out there, one thing after
// the other, and puts it into his inbox. His save notes what it asks for, so that nothing is lost or comes twice when
// an answer or the game itself gets lost in between.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

class QV_UserInventory;

class AsyncUserInventory : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    void ConsumeInventoryItems(const QV_UserInventory& inventory);
    void Ask();
    /// The servers have taken it out, or there is nothing to take.
    void End(bool hasCome);

    bool m_isAsking = false;
    Connections m_listening;
};
