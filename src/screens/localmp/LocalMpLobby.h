// Brings two players together, from "host or join" to the ring. How far they have come is known to their session: the
// lobby looks at it once a frame, leads to the screen that belongs there, and opens the one dialog that says who is
// waited for or what has to be answered. When the player goes elsewhere, lobby and session end.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Result.h"
#include "engine/scene/Component.h"
#include "localmp/protocol/FighterSpec.h"
#include "localmp/transports/LocalRadioProbe.h"
#include "localmp/transports/eMultiplayerConnectionType.h"

class LocalMpSessionService;
class PopUpBase;

// At rest: the permissions of phones, and the way to their settings.
class LocalMpLobby : public Component
{
public:
    /// What an earlier attempt has left behind ends.
    static void Enter(eMultiplayerConnectionType card);
    /// Null where the player is elsewhere.
    static LocalMpLobby* Get();

    void Host();
    void Join();
    /// Without a list to choose from.
    void JoinAddress(const std::string& address, uint16_t port);

    /// What he does once both are there.
    enum class Step : int
    {
        None,
        Pick, // his fighter
        Wait, // for the other one's
        Fight // he sees whom he meets, and may begin
    };
    Step GetStep() const { return m_step; }
    /// Who can meet whom, as far as the other one has chosen.
    std::string PickRule() const;
    void SetCharacterLocked();
    void SetReady();

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    // --- What is said (LobbyDialogs.cpp)

    enum class Talk : int
    {
        None,
        HostWaits,
        Invitation, // one has come
        Requests,   // several may
        Admits,
        Devices,
        Dials,
        HostDecides,
        OtherPicks,
        Mixed, // a man and a woman
        OtherGetsReady,
        LinkLost
    };
    struct Waiting;
    static const Waiting* WaitingFor(Talk talk);

    Talk Wanted() const;
    void Follow(Talk talk);
    void Open(Talk talk);
    void CheckTime();
    void ShowDevices();
    void ShowRequests();
    void Say(const char* title, const std::string& text);
    void SayRefused(const std::string& name, const std::string& why);
    void SayVersions();
    std::string WhyEnded() const;

    // --- What is done

    void Begin(const std::function<Result<void>()>& attempt);
    bool IsWayClear(const std::function<void()>& again);
    void LeadOn();
    const char* OwnLoss() const;
    void CheckNetwork();
    bool IsReading() const;
    void OnEnded();
    void OnBack();
    void Quit();
    void Leave();
    void Repick();
    void TakeBackReady();

    LocalMpSessionService* m_session = nullptr;
    bool m_isHintRead = false; // he tries, whatever may be in the way
    Step m_step = Step::None;
    LocalMpProtocol::FighterSpec m_met; // whom he sees there
    bool m_wasReady = false;
    bool m_hasOtherPicked = false;

    Talk m_talk = Talk::None;
    double m_talkSince = 0.0;
    Ref<PopUpBase> m_dialog;
    Ref<PopUpBase> m_notice; // he reads it before he is told to wait

    LocalRadioState m_radiosAtStart;
    double m_nextRadioReadAt = 0.0;
    int m_losses = 0; // of the network, in a row
    Connections m_hears;
};
