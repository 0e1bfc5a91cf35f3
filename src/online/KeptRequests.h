// What the game's servers do for the player, whatever gets lost in between, an answer or the game itself: founding an
// alliance, gifts to others, money for the treasury, and telling another player whose team he has met. It is noted in
// his save before they are asked, by a key that they know again: they are asked until they answer, and do it once. What
// it costs is taken at once, and returns where they refuse.
//
//     KeptRequests::Send({.kind = KeptRequest::Kind::CreateClan, .price = price, .what = attributes},
//                        [](bool isPaid) { ... });
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"
#include "engine/scene/Component.h"
#include "items/kinds/eCurrency.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

struct KeptRequest
{
    NAMED_MEMBER_ENUM(Kind, None, CreateClan, Gift, Donation, Match)

    Kind kind = Kind::None;
    std::map<eCurrency, int> price;
    /// Of an alliance, its attributes. Of a gift, "item", "quantity" and "to": the item's name and the user name. Of a
    /// donation, "clan" with its id, and the amounts by the servers' names for the currencies. Of a match against a
    /// rival's team, "to", "isWon", "respect", the player's "best", and the session that it "answers".
    OrderedMap<std::string, std::string> what;
    std::string key = {}; // made when it is sent

    void Describe(Fields& f);
};

class KeptRequests : public Component
{
public:
    enum class Outcome : int
    {
        Done,
        Refused, // he has the price again
        Unknown  // nobody answers: they are asked again later, and it ends in one of the others
    };
    struct Answer
    {
        Outcome outcome = Outcome::Done;
        int code = 0;
        std::string message = {}; // by which the servers name their errors
        Json extra = {};          // what else they say of one
    };
    [[clang::no_destroy]] static inline constinit Event<const KeptRequest&, const Answer&> OnAnswered;

    /// Where he is short of money, the rest is offered to him. The callback hears whether he has paid: if not, nothing
    /// was asked for. Otherwise OnAnswered follows.
    static void Send(KeptRequest request, const std::function<void(bool isPaid)>& callback = [](bool) {});
    /// One of that kind has no answer yet, perhaps since an earlier start.
    static bool IsWaiting(KeptRequest::Kind kind);

    static constexpr const char* saveKey = "paidRequests";
    static Json Pack();
    static bool Load(const Json& saved);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDestroyed() override { m_waiting.clear(); }

private:
    static inline auto& m_instance = *new Ref<KeptRequests>;
    static inline auto& m_waiting = *new std::vector<KeptRequest>; // the first one is asked for

    static void Enter(KeptRequest request);
    /// Once the save holds it.
    void Note();
    void Ask();
    void End(const Answer& answer);
    Routine AskAgain();

    bool m_isAsking = false;
    bool m_isLate = false; // he knows that he has to wait
    RoutineHandle m_askingAgain;
    Connections m_listening;
};
