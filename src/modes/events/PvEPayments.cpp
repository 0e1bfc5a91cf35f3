// If so configured, a node's rewards are paid only once the server has the player's save. Until then they are kept in
// the event's record, which survives the end of the game. If the save can't be sent, the player may try again;
// otherwise, the node doesn't count as passed.
#include "engine/data/Texts.h"
#include "fight/flow/course/ScoreInMatch.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "game/kinds/eGameMode.h"
#include "modes/events/EventData.h"
#include "modes/events/PvEProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/SaveAtServer.h"
#include "ui/framework/PanelConnecting.h"

bool PvEProgressionData::WaitsForServer() const
{
    const bool isMeant = Mode() == eGameMode::PVE_EVENT || Mode() == eGameMode::CAMPAIGN_EVENT;
    const auto* save = GameManager::Manager<PlayerSaveData>();
    return isMeant && RemoteSwitches::Get().IsCompletionRewardCallback && save && save->GetLocalSyncInfo();
}

Routine PvEProgressionData::SendToServer(bool& isThere)
{
    for (isThere = false; m_event.unpaid && !isThere;) {
        {
            const PanelConnecting::Waiting waits(Texts::Get("k_CONNECT_STATS"));
            co_await SaveAtServer(isThere);
        }
        if (isThere) co_return;
        bool triesAgain = false;
        co_await ScoreInMatch::AskToTryAgain(triesAgain, ScoreInMatch::Tries::WithNetwork);
        if (triesAgain) continue;
        m_event.unpaid.reset();
        PlayerSaveData::MarkDirty(Section());
    }
}

Routine PvEProgressionData::AwaitPayment(bool& goesOn)
{
    if (!m_event.unpaid) co_return;
    co_await SendToServer(goesOn);
    // ends if the player no longer wants to send the save, or if the node's rewards were paid from the main menu
    // meanwhile
    if (!goesOn || !m_event.unpaid) co_return;
    outcome = PayNode();
    GameManager::Manager<PlayerSaveData>()->Save(true, true, false);
}

Routine PvEProgressionData::CheckMayPass(bool& mayPass)
{
    if (!WaitsForServer()) co_return;
    m_event.unpaid = EventData::UnpaidNode();
    PlayerSaveData::MarkDirty(Section());
    co_await SendToServer(mayPass);
}

void PvEProgressionData::PayLeftNode()
{
    if (!CurrentMap()) m_event.unpaid.reset(); // the player has left the map on which the unpaid node was
    if (m_event.unpaid) PayNode();
}
