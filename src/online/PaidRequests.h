// What the player pays for and the game's servers do: founding an alliance, gifts to others, money for the treasury.
// The price is taken and noted in his save before they are asked, by a key that they know again. Whatever gets lost in
// between, an answer or the game itself, they are asked once more, and do it once. Where they refuse, the price
// returns.
//
//     PaidRequests::Send({.kind = PaidRequest::Kind::CreateClan, .price = price, .what = attributes},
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

struct PaidRequest
{
    NAMED_MEMBER_ENUM(Kind, None, CreateClan, Gift, Donation)

    Kind kind = Kind::None;
    std::map<eCurrency, int> price;
    /// Of an alliance, its attributes. Of a gift, "item", "quantity" and "to": the item's name and the user name. Of a
    /// donation, "clan" with its id, and the amounts by the servers' names for the currencies.
    OrderedMap<std::string, std::string> what;
    std::string key = {}; // made when it is sent

    void Describe(Fields& f);
};

class PaidRequests : public Component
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
    [[clang::no_destroy]] static inline constinit Event<const PaidRequest&, const Answer&> OnAnswered;

    /// Where he is short of money, the rest is offered to him. The callback hears whether he has paid: if not, nothing
    /// was asked for. Otherwise OnAnswered follows.
    static void Send(PaidRequest request, const std::function<void(bool isPaid)>& callback);
    /// One of that kind has no answer yet, perhaps since an earlier start.
    static bool IsWaiting(PaidRequest::Kind kind);

    static constexpr const char* saveKey = "paidRequests";
    static Json Pack();
    static bool Load(const Json& saved);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDestroyed() override { m_waiting.clear(); }

private:
    static inline auto& m_instance = *new Ref<PaidRequests>;
    static inline auto& m_waiting = *new std::vector<PaidRequest>; // the first one is asked for

    static void Enter(PaidRequest request);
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
