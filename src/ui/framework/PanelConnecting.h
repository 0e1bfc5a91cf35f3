// Turns while the game waits for somebody else. Whoever waits raises an event, whether the indicator stands or not:
//
//     PanelConnecting::OnDisplayConnectEvent(Texts::Get("k_CONNECT_SEARCH"));
#pragma once

#include "ui/framework/PanelBase.h"

class Label;

class PanelConnecting : public PanelBase
{
public:
    static inline auto& OnDisplayConnectEvent = *new Event<const std::string&>; // the text may be empty
    static inline auto& OnHideConnectEvent = *new Event<>;
    static inline auto& OnInstantHideConnectEvent = *new Event<>;
    static inline auto& OnUpdateTextEvent = *new Event<const std::string&>;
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
