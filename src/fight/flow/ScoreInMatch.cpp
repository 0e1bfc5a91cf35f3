#include "fight/flow/ScoreInMatch.h"

#include "engine/data/Texts.h"
#include "engine/scene/UnscaledWait.h"
#include "game/RemoteSwitches.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <memory>
#include <optional>

/// Whether he wants to try again. After some tries he can only leave.
using Choice = std::shared_ptr<std::optional<bool>>;

static void AskToTryAgain(bool mayTryAgain, const Choice& choice)
{
    const std::string title = Texts::Get("k_SCORE_SUBMISSION_ERR_HEADING"), skip = Texts::Get("k_BUTTON_SKIP");
    const auto answer = [choice](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        *choice = click == PopupButtonClick::LeftButtonClick;
        if (click != PopupButtonClick::CloseButtonClick) popup->ClosePopup(true); // that closes it by itself
    };
    const bool isAsked =
        mayTryAgain
            ? Popups::Ask<PanelPopupYesNo>("ScoreRetry", answer,
                                           PanelPopupYesNo::Question{.title = title,
                                                                     .info = Texts::Get("k_SCORE_SUBMISSION_ERR_MSG"),
                                                                     .left = Texts::Get("k_BUTTON_RETRY"),
                                                                     .right = skip})
                      .Get() != nullptr
            : Popups::Ask<PanelPopupOk>("ScoreRetrySkip", answer, title, Texts::Get("k_SCORE_SUBMISSION_ERR_MSG_SKIP"),
                                        skip, true)
                      .Get() != nullptr;
    if (!isAsked) *choice = false;
}

Routine ScoreInMatch::Wait(bool& goesOn)
{
    constexpr double longest = 120.0;
    const RemoteSwitches& switches = RemoteSwitches::Get();
    for (int tries = 0; switches.WaitForScoreResponse && state != State::Told; ++tries) {
        PanelConnecting::OnDisplayConnectEvent(Texts::Get("k_CONNECT_MISC"));
        co_await Within(longest, [] { return state != State::OnItsWay; });
        PanelConnecting::OnHideConnectEvent();
        if (state == State::Told) co_return;
        const auto choice = std::make_shared<std::optional<bool>>();
        AskToTryAgain(tries < switches.WaitForScoreResponseRetryCount, choice);
        co_await Until([choice] { return choice->has_value(); });
        goesOn = **choice;
        if (!goesOn) co_return;
        OnTryAgain();
    }
}
