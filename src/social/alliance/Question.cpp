/*
 * Takes a question from sending to its single end. Success, failure and timeout all go through
 * Ends, and the first to pass it decides the outcome. The listeners hold plain pointers; the
 * shared pointer in Run keeps the question alive while it waits.
 */
#include "social/alliance/Question.h"

#include "engine/data/Texts.h"
#include "engine/net/MainThread.h"
#include "engine/scene/UnscaledWait.h"
#include "ui/framework/PanelConnecting.h"

Question::Question(std::function<void()> noAnswer) : m_noAnswer(std::move(noAnswer))
{
    static int count = 0;
    m_tag = "QUESTION#" + std::to_string(++count);
}

bool Question::Ends(Text whose)
{
    // The events are shared by all questions, so QUESTION#1 ignores an answer tagged QUESTION#2.
    if (whose != m_tag || m_hasEnded) return false;
    m_hasEnded = true;
    if (m_isShown) PanelConnecting::OnHideConnectEvent();
    return true;
}

void Question::Begin(const std::shared_ptr<Question>& question, Backend::Failure& failed, const Send& send,
                     bool isQuiet)
{
    for (auto* failure : {&failed, &Backend::OnNetworkFailureEvent, &Backend::OnServerErrorEvent})
        question->m_listening.push_back(failure->Connect([question = question.get()](int, Text, Text whose) {
            if (question->Ends(whose)) question->m_noAnswer();
        }));
    if (!Backend::IsInitialized()) return MainThread::Post([question] { question->m_noAnswer(); });
    question->m_isShown = !isQuiet;
    if (!isQuiet) PanelConnecting::OnDisplayConnectEvent(Texts::Get("k_CONNECT_MISC"));
    Backend::Instance()->StartRoutine(Run(question));
    send(*Backend::Instance(), question->m_tag);
}

/// Some are dropped without a word.
Routine Question::Run(std::shared_ptr<Question> question)
{
    constexpr double longest = 60.0;
    co_await Within(longest, [question] { return question->m_hasEnded; });
    // Does nothing if the question has ended. After a timeout, an answer that comes late is
    // ignored, since Ends accepts only once.
    if (question->Ends(question->m_tag)) question->m_noAnswer();
}
