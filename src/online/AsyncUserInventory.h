// Gifts from other players are in the player's inventory at the servers. The game takes them out one by one and puts
// them into the player's inbox. The save notes each request, so that nothing is lost or given twice if an answer gets
// lost or the game ends meanwhile.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "player/inbox/PlayerInbox.h"

class OpenQuestion;
class QV_UserInventory;

class AsyncUserInventory : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    void ConsumeInventoryItems(const QV_UserInventory& inventory);
    Routine TakeOutGifts();
    Routine RememberInSave(bool& isNoted);
    void TakeOutGift(const PlayerInbox::Gift& gift, OpenQuestion& question);
    /// Called when the servers have answered the request for a gift. `hasCome` is false if they no longer have the
    /// gift.
    static void End(const PlayerInbox::Gift& gift, bool hasCome);

    bool m_hasNew = false; // true if new gifts have arrived that the save hasn't noted
    RoutineHandle m_taking;
    Connections m_listening;
};
