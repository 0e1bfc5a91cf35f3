// One question to the game's servers, for screens. The player sees that they are asked until they have answered, or
// nobody does for too long. Either way its callback comes once, with null for no answer:
//
//     Question::Ask(Backend::OnClanInfoSuccessEvent, Backend::OnClanInfoFailureEvent,
//                   [id](Backend& backend, const std::string& tag) { backend.GetClanInfo(id, true, tag); },
//                   Bind(this, [this](const Clan* clan) { ... }));
#pragma once

#include "backend/async/QV_AsyncMultiplayer.h"

#include <functional>

class Question
{
public:
    using Text = const std::string&;
    using Backend = QV_AsyncMultiplayer;
    using Send = std::function<void(Backend& backend, Text tag)>;

    /// A quiet one is nothing that he waits for.
    template <class Answer, class Callback> static void Ask(Event<const Answer&, Text>& succeeded,
                                                            Backend::Failure& failed, const Send& send,
                                                            Callback callback, bool isQuiet = false)
    {
        const auto question = std::make_shared<Question>([callback] { callback(static_cast<const Answer*>(nullptr)); });
        question->m_listening.push_back(
            succeeded.Connect([question = question.get(), callback](const Answer& answer, Text whose) {
                if (question->Ends(whose)) callback(&answer);
            }));
        Begin(question, failed, send, isQuiet);
    }

    explicit Question(std::function<void()> noAnswer);

private:
    static void Begin(const std::shared_ptr<Question>& question, Backend::Failure& failed, const Send& send,
                      bool isQuiet);
    static Routine Run(std::shared_ptr<Question> question);
    /// That is its answer, the first one.
    bool Ends(Text whose);

    std::string m_tag;
    std::function<void()> m_noAnswer;
    bool m_hasEnded = false, m_isShown = false;
    std::vector<Connection> m_listening;
};
