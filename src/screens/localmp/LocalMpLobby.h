// Brings two players together, from "host or join" to the ring. The session knows how far they have come. The lobby
// checks it in every frame, opens the right screen, and shows a single dialog that says what the player is waiting for
// or has to answer. When the player goes elsewhere, the lobby and the session end.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Result.h"
#include "engine/scene/Component.h"
#include "localmp/protocol/FighterSpec.h"
#include "localmp/transports/LocalRadioProbe.h"
#include "localmp/transports/eMultiplayerConnectionType.h"

class LocalMpSessionService;
class PopUpBase;

// At rest: a phone version. Its lobby would also ask for permissions, and lead to the phone's settings.
class LocalMpLobby : public Component
{
public:
    /// Opens a new lobby. An earlier attempt ends.
    static void OpenLobby(eMultiplayerConnectionType card);
    /// Returns the lobby; null if the player isn't there.
    static LocalMpLobby* Get();

    void Host();
    void Join();
    /// Joins a host by its address, without choosing from the list.
    void JoinAddress(const std::string& address, uint16_t port);

    /// What the player does once both players are connected.
    enum class Step : int
    {
        None,
        Pick, // the player chooses a fighter
        Wait, // the player waits until the other one has chosen
        Fight // the player sees both fighters, and can begin the match
    };
    Step GetStep() const { return m_step; }
    /// Returns a text that says which fighters can meet each other or, once the other player has chosen, who can meet
    /// that player's fighter.
    std::string PickRule() const;
    void SetCharacterLocked();
    void SetReady();

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    // --- Dialogs (LobbyDialogs.cpp)

    enum class Talk : int
    {
        None,
        HostWaits,
        Invitation, // a dialog that asks whether somebody may join
        Requests,   // a dialog that lists several players who want to join
        Admits,
        Devices,
        Dials,
        HostDecides,
        OtherPicks,
        Mixed, // the fighters can't meet, since one is a man and the other a woman
        OtherGetsReady,
        LinkLost
    };
    struct Waiting;
    static const Waiting* WaitingFor(Talk talk);

    Talk DialogForState() const;
    void OpenDialogFor(Talk talk);
    void Open(Talk talk);
    void CheckTime();
    void ShowDevices();
    void ShowRequests();
    void ShowMessage(const char* title, const std::string& text);
    void ShowRefusedPlayer(const std::string& name, const std::string& why);
    void ShowVersions();
    std::string WhyEnded() const;

    // --- Steps of the connection

    void Begin(const std::function<Result<void>()>& attempt);
    bool CheckLink(const std::function<void()>& again);
    void OpenNextStep();
    const char* MessageOfLostNetwork() const;
    void CheckNetwork();
    bool IsReading() const;
    void OnEnded();
    void OnBack();
    void Quit();
    void Leave();
    void ChooseAgain();
    void CancelReady();

    LocalMpSessionService* m_session = nullptr;
    bool m_isHintRead = false; // the player was told why the connection may fail, and tries anyway
    Step m_step = Step::None;
    LocalMpProtocol::FighterSpec m_met; // the other player's fighter, as the screen before the match last showed him
    bool m_wasReady = false;
    bool m_hasOtherPicked = false;

    Talk m_talk = Talk::None;
    double m_talkSince = 0.0;
    Ref<PopUpBase> m_dialog;
    Ref<PopUpBase> m_notice; // a message that the player reads before other dialogs follow

    LocalRadioState m_radiosAtStart;
    double m_nextRadioReadAt = 0.0;
    int m_losses = 0; // how many checks in a row have found no network
    Connections m_hears;
};
