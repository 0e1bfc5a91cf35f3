// The first screen of the events, on which the player chooses the kind of events. The screen of that kind lies over it.
// A player who has begun an event comes straight to it, except when going back to an earlier screen.
#pragma once

#include "core/helpers/OfPlayer.h"
#include "game/kinds/eGameMode.h"
#include "ui/framework/PanelBase.h"

class EventData;
class Grid;
class PanelMenuEvents;
class Picture;

class PanelMenuEventTypeSelection : public PanelBase
{
public:
    /// Raised by the screen that lists one kind of events, to return to this choice of kinds.
    [[clang::no_destroy]] static inline constinit Event<> OnShowTypesEvent;

    Ref<SceneObject> panelMain;
    Ref<Grid> objEvents;
    Ref<SceneObject> objButtonEvent, objButtonCampaign, objButtonRTG;
    Ref<Picture> textureEvent, textureCampaign, textureRTG;

    void Describe(Fields& f) override;
    /// Whether there are several kinds to choose from.
    static bool HasChoice();
    /// Opens the events and leads to that league's event, or to a running one with the same name.
    static void ShowEvent(const std::string& league);
    /// Opens the list of all events of that kind.
    static void ShowEvents(eGameMode kind);

    void OnEventButton_Select();
    void OnCampaignButton_Select();
    void OnRoadToGloryButton_Select();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    void FitWindow();
    static eGameMode KindOfBegunEvent();
    static std::shared_ptr<EventData> Wanted();
    void ShowTypes();
    void ShowCards();
    void ShowKind(eGameMode kind);
    void HideKind();
    static void OpenAnew();
    void OnEventsBack();

    // the league whose event will be shown as soon as the screen for its kind is open
    static inline const OfPlayer<std::string> m_wanted;
    static inline eGameMode m_wantedKind = eGameMode::NONE;

    eGameMode m_kind = eGameMode::NONE; // the kind whose screen is shown
    eGameMode m_left = eGameMode::NONE; // the kind that was shown when the player left
    bool m_leftInside = false;          // whether an event was open when the player left
    Ref<PanelMenuEvents> m_screen;
};
