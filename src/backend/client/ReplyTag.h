// A tag that a request to the servers carries until its answer. Its text tells listeners what the request was about,
// and it may have handlers for this answer alone:
//
//     user->RefreshProfile(tag.When(UserProfile::OnProfileRetrieved, [this](const auto& user) { ... }));
//
// Such a handler is called once, only if the event is raised for this request, and after all other listeners. When the
// last copy of the tag is destroyed, no answer can come any more, and the handlers are destroyed, too.
#pragma once

#include "engine/base/Event.h"
#include "engine/net/MainThread.h"

#include <memory>
#include <string>

template <class... Told> class AnswerEvent;

class ReplyTag
{
public:
    ReplyTag() = default;
    ReplyTag(std::string words) : m_words(std::move(words)) {}
    ReplyTag(const char* words) : m_words(words) {}

    const std::string& Words() const { return m_words; }
    operator const std::string&() const { return m_words; }
    bool empty() const { return m_words.empty(); }
    friend bool operator==(const ReplyTag& tag, const std::string& words) { return tag.m_words == words; }

    /// Returns a copy of the tag that also has this handler. Its old handlers stay, since answering one request may
    /// take several.
    template <class... Told, class Handler> ReplyTag When(const AnswerEvent<Told...>& event, Handler handler) const
    {
        ReplyTag tag = *this;
        tag.m_last = std::make_shared<HearerOf<Told...>>(&event, m_last, std::move(handler));
        return tag;
    }
    /// Returns a copy of the tag with two functions, of which exactly one will be called: `then` with the answer, or
    /// `otherwise` if no answer can come any more. Until then, the OpenQuestion that has begun with this tag stays
    /// open.
    template <class... Told, class Then>
    ReplyTag Either(const AnswerEvent<Told...>& event, Then then, std::function<void()> otherwise) const
    {
        const auto silence = std::make_shared<Silence>(std::move(otherwise), m_last);
        return When(event, [then, silence](const auto&... told) {
            silence->otherwise = nullptr;
            then(told...);
        });
    }
    /// Returns a copy of the tag with another text.
    ReplyTag Named(std::string words) const
    {
        ReplyTag tag = *this;
        tag.m_words = std::move(words);
        return tag;
    }

private:
    template <class...> friend class AnswerEvent;
    friend class OpenQuestion;

    struct Hearer
    {
        Hearer(const void* heard, std::shared_ptr<Hearer> other) : event(heard), before(std::move(other)) {}
        virtual ~Hearer() = default;
        const void* const event; // address of the event that the handler waits for
        const std::shared_ptr<Hearer> before;
    };
    template <class... Told> struct HearerOf final : Hearer
    {
        HearerOf(const void* heard, std::shared_ptr<Hearer> other, std::function<void(Told...)> called)
            : Hearer(heard, std::move(other)), handler(std::move(called))
        {}
        std::function<void(Told...)> handler;
    };

    /// Calls a function if no answer has come until this object is destroyed.
    struct Silence
    {
        Silence(std::function<void()> called, std::shared_ptr<Hearer> other)
            : otherwise(std::move(called)), before(std::move(other))
        {}
        Silence(const Silence&) = delete;
        Silence& operator=(const Silence&) = delete;
        ~Silence()
        {
            // called later by the main thread, so that it never runs before the caller has continued
            if (otherwise) MainThread::Post([called = std::move(otherwise), held = std::move(before)] { called(); });
        }
        std::function<void()> otherwise;
        std::shared_ptr<Hearer> before;
    };

    std::string m_words;
    std::shared_ptr<Hearer> m_last;
};

/// An event that answers a request. Its last argument is the request's tag.
template <class... Told> class AnswerEvent : public Event<Told..., const ReplyTag&>
{
public:
    void Raise(Told... told, const ReplyTag& tag) const
    {
        std::shared_ptr<ReplyTag::Hearer> hearer = tag.m_last; // a copy, since a handler may destroy the tag's owner
        Event<Told..., const ReplyTag&>::Raise(told..., tag);
        for (; hearer; hearer = hearer->before) {
            if (hearer->event != this) continue;
            auto& handler = static_cast<ReplyTag::HearerOf<Told...>&>(*hearer).handler;
            if (const auto called = std::exchange(handler, nullptr)) Event<Told...>::Tell(called, told...);
        }
    }
    void operator()(Told... told, const ReplyTag& tag) const { Raise(told..., tag); }
};

/// For requests of which only one may be under way: true from Begin() until the answer has come, or can't come any
/// more.
class OpenQuestion
{
public:
    explicit operator bool() const { return !m_question.expired(); }
    /// Returns the tag with which the request is to be sent.
    ReplyTag Begin(ReplyTag tag)
    {
        tag.m_last = std::make_shared<ReplyTag::Hearer>(nullptr, tag.m_last);
        m_question = tag.m_last;
        return tag;
    }
    void End() { m_question.reset(); }

private:
    std::weak_ptr<const void> m_question;
};
