// What other players have given him lies in his inventory at the servers. The game takes it out there, one thing after
// the other, and puts it into his inbox. His save notes what it asks for, so that nothing is lost or comes twice when
// an answer or the game itself gets lost in between.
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
    Routine TakeOut();
    Routine NoteInSave(bool& isNoted);
    void Ask(const PlayerInbox::Gift& gift, OpenQuestion& question);
    /// The servers have taken it out, or there is nothing to take.
    static void End(const PlayerInbox::Gift& gift, bool hasCome);

    bool m_hasNew = false; // which his save doesn't have yet
    RoutineHandle m_taking;
    Connections m_listening;
};
