/*
 * Holds back a match's results while its score is being sent. WaitUntilSent repeats three steps:
 * it watches `state`, which the sending code changes, asks the player through AskToTryAgain, and
 * raises OnTryAgain. It ends once the result is sent or the player leaves.
 */
#include "fight/flow/course/ScoreInMatch.h"

#include "engine/data/Texts.h"
#include "engine/scene/UnscaledWait.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <memory>
#include <optional>

/// Asks the player whether to send the match's result again. Once all tries are used up, the player can only leave. A
/// node whose reward comes from the server then counts as not won; points are sent later.
static bool Ask(const PopupManagerButtonDelegate& answer, ScoreInMatch::Tries tries)
{
    const std::string title = Texts::Get("k_SCORE_SUBMISSION_ERR_HEADING"), skip = Texts::Get("k_BUTTON_SKIP");
    const bool isPaid = tries == ScoreInMatch::Tries::WithNetwork;
    const std::string info = Texts::Get(isPaid ? "k_STEP_SUBMISSION_ERR_MSG" : "k_SCORE_SUBMISSION_ERR_MSG");
    if (tries != ScoreInMatch::Tries::UsedUp)
        return Popups::Ask<PanelPopupYesNo>(
                   "ScoreRetry", answer,
                   PanelPopupYesNo::Question{
                       .title = title, .info = info, .left = Texts::Get("k_BUTTON_RETRY"), .right = skip})
                   .Get() != nullptr;
    return Popups::Ask<PanelPopupOk>("ScoreRetrySkip", answer, title, Texts::Get("k_SCORE_SUBMISSION_ERR_MSG_SKIP"),
                                     skip, true)
               .Get() != nullptr;
}

Routine ScoreInMatch::AskToTryAgain(bool& does, Tries tries)
{
    // Shared with the popup's callback, so that a late click still finds valid memory. Empty means
    // no answer yet.
    const auto choice = std::make_shared<std::optional<bool>>();
    const auto answer = [choice, tries](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        const bool isAgain = click == PopupButtonClick::LeftButtonClick;
        // Without a network, the click leaves `choice` empty and the popup open.
        if (isAgain && tries == Tries::WithNetwork && !GameManager::IsNetworkConnected()) return;
        *choice = isAgain;
        // the close button closes the popup by itself
        if (click != PopupButtonClick::CloseButtonClick) popup->ClosePopup(true);
    };
    // Without a popup nobody could answer, and the wait below would never end.
    if (!Ask(answer, tries)) *choice = false;
    co_await Until([choice] { return choice->has_value(); });
    does = **choice;
}

// Writes `goesOn` only after a question, so the caller must set it beforehand.
Routine ScoreInMatch::WaitUntilSent(bool& goesOn)
{
    constexpr double longest = 120.0;
    const RemoteSwitches& switches = RemoteSwitches::Get();
    for (int tries = 0; switches.WaitForScoreResponse && state != State::Told; ++tries) {
        {
            const PanelConnecting::Waiting waits(Texts::Get("k_CONNECT_STATS"));
            // When the time runs out, `state` is still OnItsWay, and the player is asked as after
            // a failure.
            co_await Within(longest, [] { return state != State::OnItsWay; });
        }
        if (state == State::Told) co_return;
        // With a retry count of 2, the questions at `tries` 0 and 1 offer another try; the one at
        // 2 doesn't.
        co_await AskToTryAgain(goesOn, tries < switches.WaitForScoreResponseRetryCount ? Tries::Left : Tries::UsedUp);
        if (!goesOn) co_return;
        OnTryAgain();
    }
}
