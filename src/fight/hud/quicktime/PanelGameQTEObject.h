// Base of the small games that decide a quick-time event. The panel of these events owns them and opens one at a time;
// it answers with QuickTimeEvents::OnQTEResultEvent.
#pragma once

#include "fight/hud/quicktime/PanelGameQTE.h"

class Label;

class PanelGameQTEObject : public Component
{
public:
    using EventType = PanelGameQTE::EventType;
    using EventResult = PanelGameQTE::EventResult;

    /// Once, with the panel.
    virtual void InitQTE() {}
    virtual void EnableQTE(EventType type, float health, const QTEInfo& info);
    /// Without a result.
    virtual void LocalMpAbort();
    virtual void DisableQTE();

    /// The computer may help whoever has let it play, from this count of a pin on. None while his turn is over, or
    /// where nothing is lost without him.
    virtual std::optional<int> CountForComputer() const { return std::nullopt; }

    // While it is open.
    virtual void OnControllerPress() {}
    virtual void OnControllerSwipe(SwipeDirection direction) {}

    void OnActivated() override;
    void OnDeactivated() override;
    void Describe(Fields& f) override;

protected:
    void Report(EventResult result, int count, bool isLast) const;
    /// Whoever has never played it can look at it first: the fight stands still until he has done what it asks for, or
    /// for so many seconds.
    Routine WaitForHim(double longest);
    void GoOn();
    bool IsWaiting() const { return m_isWaiting; }
    /// Whatever the player takes up meanwhile, it is said in the words for that. Nothing without a key.
    void Say(Label& label, const std::string& key);
    /// How long a blow of the running hold or ladder attack lasts.
    static float BlowSeconds();

    EventType _type = EventType::NULL_;
    Connections m_touches; // while a touch counts

private:
    struct Said
    {
        Ref<Label> label;
        std::string key, text;
    };
    void FollowDevice();

    Said m_said;
    Connection m_device;
    bool m_isWaiting = false;
};
