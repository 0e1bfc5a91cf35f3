// Tells new players what they can do at the moment, and with which key, until they have done it a few times.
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
enum class eRefusal : int;

class FightTips : public Component
{
public:
    NAMED_MEMBER_ENUM(Tip, None, Run, Strike, Block, Special, Pin, GatherForPin, Gather, Wait, Finish, Turns, Assist,
                      Missed, Blocked, Reversed, Interrupted, HeldUp, Unpaid, WinWith, Reverse, Weapons, Manager,
                      CallManager, Parry, Dodge, Together, AutoPlay, AfterBlock, Changing, Begins, Taunting, Dazed,
                      InDanger, LastChance, Climb)

    struct Row; // the properties of a tip

    Ref<SceneObject> box;
    Ref<Label> labelTip;
    Ref<FightButtonHint> hint;

    Tip Shown() const { return m_shown; }
    /// The key of the text that explains a quick-time game to a player who is new to it; there may be variants for each
    /// device. Empty once the player knows the game.
    static std::string Explain(const std::string& game);
    /// Counts that the player is told about `what` once more. Returns false if that has happened `times` times already.
    static bool CountShowing(const std::string& what, int times);
    /// Whether a quick-time game may wait for the player's first input: only for learners, and if no other player would
    /// have to wait.
    static bool MayWait();
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    bool IsManagerReady() const;
    Tip Choose() const;
    bool IsTimely(Tip tip) const;
    void Show(Tip tip);
    void UpdateTip(Tip tip);
    void ShowAutoPlay();
    void Count();
    void ExplainSignature();
    void ExplainDanger();
    void SetNews(Tip news);
    void ForgetNews();
    void OnPressLost(eButton button, eRefusal why);
    void OnNotice(std::string_view what);

    Tip m_shown = Tip::None, m_done = Tip::None;
    float m_seconds = 0.0f; // seconds for which the tip has been shown
    Tip m_news = Tip::None; // the tip about what has just happened, until the player has read it
    eButton m_reversal{};   // the special that can reverse the opponent's at the moment; MAX: none
    ReversalNotices m_reversalNotices;
    eButton m_ignored{}; // the special that was last pressed without effect
    // for each wrestler, the signature that the player believes to be on the button
    std::map<eCharacterNames, std::string> m_signatures;
    float m_newsSeconds = 0.0f; // seconds for which the tip about the latest event has been visible
    float m_untilWait = 0.0f;   // seconds until the tip to wait may follow one that has asked for a special
    Tip m_turn = Tip::None;     // the tip that the button now has another signature; None if the player knows it
    Tip m_danger = Tip::None;   // the tip about the warning beside the player's health; None: there is no warning
    Connections m_fight;
};
