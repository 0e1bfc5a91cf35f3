// A request to the game's servers with a single callback, which is called exactly once, with null if there is no
// answer. Until then, an overlay is shown, unless the question is quiet. If the screen that asks is closed before the
// answer, the callback isn't called:
//
//     Question::Ask(Backend::OnClanInfoSuccessEvent,
//                   [id](Backend& backend, Question::Tag tag) { backend.clans.GetClanInfo(id, true, tag); },
//                   Bind(this, [this](const Clan* clan) { ... }));
#pragma once

#include "backend/async/QV_AsyncMultiplayer.h"
#include "ui/framework/PanelConnecting.h"

#include <functional>

namespace Question {

using Tag = const ReplyTag&;
using Send = std::function<void(QV_AsyncMultiplayer& backend, Tag tag)>;

template <class Answer, class... More, class Callback> void
Ask(const AnswerEvent<const Answer&, More...>& succeeded, const Send& send, Callback callback, bool isQuiet = false)
{
    std::function<void(const Answer*)> end = callback;
    if (!isQuiet) end = PanelConnecting::WithOverlay(callback);
    const ReplyTag tag =
        ReplyTag("QUESTION")
            .Either(succeeded, [end](const Answer& answer, const auto&...) { end(&answer); }, [end] { end(nullptr); });
    if (QV_AsyncMultiplayer* backend = QV_AsyncMultiplayer::Instance()) send(*backend, tag);
}

}
