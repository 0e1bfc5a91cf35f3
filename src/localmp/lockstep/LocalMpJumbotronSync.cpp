#include "localmp/lockstep/LocalMpJumbotronSync.h"

#include "core/audio/AudioManager.h"
#include "engine/data/Texts.h"
#include "fight/events/ArenaEvents.h"
#include "fight/flow/QuickTimeEvents.h"
#include "localmp/session/LocalMpSessionService.h"

using LocalMpProtocol::BigScreenNoticePayload;
using LocalMpProtocol::QteCountPayload;

namespace {

constexpr const char* tapped = "k_INGAME_TAPPED";

struct Pin
{
    int id = 0;
    bool isOwn = false;
    // true while this device shows a number that the other one has sent, so that it isn't sent back
    bool isTelling = false;
};
Pin pin;

/// Whether a pin is running. Until it has ended, no new round of the match begins.
bool IsPinning() { return QuickTimeEvents::_running.type != QTEInfo::EventType::NULL_; }

/// Plays the sound of a count. A count that arrives after the end of the pin no longer makes other sounds softer.
void PlayCount(int count)
{
    AudioManager& audio = AudioManager::Instance();
    audio.PinAudio(count != QteCountPayload::Break && IsPinning());
    audio.PlayAudio(eAudioSource::ENVIRONMENT,
                    count == QteCountPayload::Break ? "Crowd Gasp" : "Pin_" + std::to_string(count));
}

void ShowNotice(const BigScreenNoticePayload& told)
{
    if (told.kind == BigScreenNoticePayload::KindTapped)
        ArenaEvents::OnSetBigScreenTextEvent(Texts::Get(tapped), Color{}, told.delay, told.length);
}

void Show(const QteCountPayload& told)
{
    if (pin.isOwn || told.qteId != pin.id || told.count < QteCountPayload::Break ||
        told.count > QuickTimeEvents::fullCount)
        return;
    pin.isTelling = true;
    ArenaEvents::OnSetBigScreenCountEvent(told.count);
    pin.isTelling = false;
    PlayCount(told.count);
}

}

std::vector<Connection> LocalMpJumbotronSync::Bind(LocalMpSessionService& session)
{
    pin = {};
    std::vector<Connection> hears;
    hears.push_back(session.On<QteCountPayload>().Connect(Show));
    hears.push_back(ArenaEvents::OnSetBigScreenCountEvent.Connect([&session](int count) {
        if (pin.isOwn && IsPinning() && !pin.isTelling) session.Send(QteCountPayload{.qteId = pin.id, .count = count});
    }));
    // in lockstep, both devices compute the whole fight, so the texts below needn't be sent
    if (session.IsLockstepMatch()) return hears;
    hears.push_back(session.On<BigScreenNoticePayload>().Connect(ShowNotice));
    hears.push_back(ArenaEvents::OnSetBigScreenTextEvent.Connect([&session](const std::string& text, Color, float delay,
                                                                            float seconds) {
        if (session.IsHost() && text == Texts::Get(tapped))
            session.Send(
                BigScreenNoticePayload{.kind = BigScreenNoticePayload::KindTapped, .delay = delay, .length = seconds});
    }));
    return hears;
}

void LocalMpJumbotronSync::BeginPin(int id, bool isOwn) { pin = {id, isOwn}; }
