#include "support/servers/Liar.h"

#include "support/Altered.h"
#include "support/Dice.h"

Liar::Liar() : m_dice(NewDice()) {}

StandInReply Liar::Spoil(StandInReply reply, unsigned one)
{
    constexpr size_t tooMuch = 70 << 20;
    std::lock_guard guard(m_lock);
    if (m_dice() % one != 0) return reply;
    const size_t half = reply.body.size() / 2;
    switch (m_dice() % 9) {
    case 0:
        reply.body = "<html>Sign in to this hotel's network</html>";
        break;
    case 1:
        reply.body.resize(half);
        break;
    case 2:
        reply.breaksOffAfter = half;
        break;
    case 3:
        reply.fallsSilentAfter = half;
        break;
    case 4:
        reply.body.assign(m_dice() % 8 == 0 ? tooMuch : 100'000, '[');
        break;
    case 5:
        reply.body.clear();
        break;
    case 6:
        reply.status = 503;
        break;
    case 7:
        AlterBytes(reply.body, m_dice);
        break;
    default:
        AlterValue(reply.body, m_dice);
    }
    return reply;
}
