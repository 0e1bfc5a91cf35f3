// Tells a new player what he can do just now, and with which key, until he has done it a few times.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"
#include "engine/scene/Component.h"
#include "fight/hud/notices/ReversalNotices.h"

#include <map>
#include <string>

class FightButtonHint;
class Label;
enum class eButton : int;
enum class eCharacterNames : int;

class FightTips : public Component
{
public:
    NAMED_MEMBER_ENUM(Tip, None, Run, Strike, Block, Special, Pin, GatherForPin, Gather, Finish, Turns, Assist, Missed,
                      Blocked, Reversed, Interrupted, HeldUp, Unpaid, WinWith, Reverse, Weapons, Manager, CallManager,
                      Parry, Dodge, Together, AutoPlay, AfterBlock, Changing, Begins, Taunting, Dazed)

    Ref<SceneObject> box;
    Ref<Label> labelTip;
    Ref<FightButtonHint> hint;

    Tip Shown() const { return m_shown; }
    /// What one of the small games wants of him, while it is new: a text's key, of which each device may have its own
    /// words. Empty once he knows it.
    static std::string Explain(const std::string& game);
    /// Whether it may wait for him to do it: he learns the game, and nobody else waits.
    static bool MayWait();
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    int SpecialsToPay() const;
    bool IsManagerReady() const;
    bool IsOver(Tip tip) const;
    Tip Choose() const;
    void Show(Tip tip);
    void Point(Tip tip);
    void ShowAutoPlay();
    void Count();
    void FollowSignature();
    void Hear(Tip news);
    void ForgetNews();
    void HearIgnored(eButton special);
    void HearNotice(std::string_view what);

    Tip m_shown = Tip::None, m_done = Tip::None;
    float m_seconds = 0.0f; // that it has been shown
    Tip m_news = Tip::None; // what has just happened, until he has read it
    eButton m_reversal{};   // that turns the opponent's special round just now; MAX: none
    ReversalNotices m_reversalNotices;
    eButton m_ignored{}; // the special that he has asked for last, and nothing came of it
    std::map<eCharacterNames, std::string> m_signatures; // that he knows his wrestlers to have at hand
    float m_newsSeconds = 0.0f;                          // that he could read of the news
    Tip m_turn = Tip::None;                              // while there is another one instead
    Connections m_fight;
};
