// Turns while the game waits for somebody else. Whoever waits raises an event, whether the indicator stands or not:
//
//     PanelConnecting::OnDisplayConnectEvent(Texts::Get("k_CONNECT_SEARCH"));
#pragma once

#include "ui/framework/PanelBase.h"

class Label;

class PanelConnecting : public PanelBase
{
public:
    [[clang::no_destroy]] static inline constinit Event<const std::string&>
        OnDisplayConnectEvent; // the text may be empty
    [[clang::no_destroy]] static inline constinit Event<> OnHideConnectEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnInstantHideConnectEvent; // At rest: whoever is in a hurry
    [[clang::no_destroy]] static inline constinit Event<const std::string&> OnUpdateTextEvent;
    /// Turns until it has ended, or goes: the indicator covers all buttons, and what it waits for may never come.
    class Waiting
    {
    public:
        explicit Waiting(const std::string& text) { OnDisplayConnectEvent(text); }
        ~Waiting() { End(); }
        Waiting(const Waiting&) = delete;
        Waiting& operator=(const Waiting&) = delete;
        void End();

    private:
        bool m_hasEnded = false;
    };
    static inline bool isActive = false; // popups and questions wait meanwhile

    Ref<SceneObject> objAnim;
    Ref<Label> labelConnect;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void DestroyPanel() override;

private:
    void OnDisplayConnect(const std::string& text);
    void OnUpdateText(const std::string& text);
    void OnHideConnect();
    void OnInstantHideConnect();
    Routine HideAfterFrame();
};
