/*
 * Shows a dialog when the lockstep reports a stall, and closes it when the stall is over. Install
 * connects Show to that event, and the dialog's button leads to OnAnswer, which quits the match.
 */
#include "localmp/notices/LocalMpLockstepStallNotice.h"

#include "engine/data/Texts.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/lockstep/timing/LocalMpLockstepCatchUp.h"
#include "localmp/notices/LocalMpLinkWatch.h"
#include "localmp/session/LocalMpSessionService.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

static void OnAnswer(const std::string&, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return; // closing the notice means that the player goes on waiting
    popup->ClosePopup(true);
    if (LocalMpSessionService* session = LocalMpMatchContext::Session) session->QuitMatch();
}

/// Shows the notice, or closes it when the match continues.
static void Show(bool isStalled)
{
    static auto& notice = *new Ref<PanelPopupOk>;
    // Any earlier notice goes first, even if the match is still stalled, so there is never more
    // than one.
    if (notice) notice->ClosePopup(true);
    notice = nullptr;
    // The notice of the link watch takes precedence, so that the player doesn't get two dialogs
    // about the same silence.
    if (isStalled && !LocalMpLinkWatch::VellumOwnsLinkOverlay)
        notice = Popups::Ask<PanelPopupOk>("Stalled", OnAnswer, Texts::Get("k_MP_LINK_WAITING_TITLE"),
                                           Texts::Get("k_MP_STALL_BODY"), Texts::Get("k_MP_BUTTON_END_MATCH"), false);
}

void LocalMpLockstepStallNotice::Install()
{
    // Being static, the connection is made once, however often Install is called, and lasts until
    // the program ends.
    static const Connection stalls = LocalMpLockstepCatchUp::OnStalled.Connect(Show);
}
