// The first screen of the events: which kind of them the player wants to see. It is the one that the menu shows there;
// the screen of the chosen kind lies over it, and goes with it. Whoever is on his way through an event comes straight
// to it, unless he goes back to what he has left.
#pragma once

#include "game/kinds/eGameMode.h"
#include "ui/framework/PanelBase.h"

class EventData;
class Grid;
class PanelMenuEvents;
class Picture;

class PanelMenuEventTypeSelection : public PanelBase
{
public:
    /// Back from the events of one kind.
    [[clang::no_destroy]] static inline constinit Event<> OnShowTypesEvent;

    Ref<SceneObject> panelMain;
    Ref<Grid> objEvents;
    Ref<SceneObject> objButtonEvent, objButtonCampaign, objButtonRTG;
    Ref<Picture> textureEvent, textureCampaign, textureRTG;

    void Describe(Fields& f) override;
    /// Where there is only one kind, nobody has to choose.
    static bool HasChoice();
    /// Opens the menu there, and leads to that event, or to the one of that name that runs now.
    static void ShowEvent(const std::string& league);
    /// Opens the menu there, with all events of that kind.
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
    static eGameMode KindOnTheWay();
    static std::shared_ptr<EventData> Wanted();
    void ShowTypes();
    void ShowCards();
    void ShowKind(eGameMode kind);
    void HideKind();
    static void OpenAnew();
    void OnEventsBack();

    static inline std::string m_wanted; // a league, until its screen stands
    static inline eGameMode m_wantedKind = eGameMode::NONE;

    eGameMode m_kind = eGameMode::NONE; // whose screen shows
    eGameMode m_left = eGameMode::NONE; // likewise, before he went elsewhere
    bool m_leftInside = false;          // in the middle of it
    Ref<PanelMenuEvents> m_screen;
};
