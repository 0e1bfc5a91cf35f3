// A card of PanelMenuEpisodeSelect: an episode, or one of its difficulties, with what awaits the player there, or with
// what he has to do before.
#pragma once

#include "engine/scene/SceneObject.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"

class Button;
class Grid;
class PriceTag;
class StarBurst;
class EpisodeData;
class Label;
class MapProgression;
class Picture;
class ProgressBar;
class Sprite;
class Widget;
struct EpisodeProgressionData;

class PanelMenuEpisodeSelectObject : public Component
{
public:
    Ref<Label> labelTitle;
    Ref<Sprite> textureEpisode;    // in the colour of its difficulty
    Ref<Picture> textureCharacter; // who waits at its end
    Ref<Widget> parentWidget;      // pale while nobody can go there
    Ref<Grid> gridStats;           // a line for each of these
    Ref<Label> labelRating, labelFights, labelEnergyRequired;
    Ref<SceneObject> objReplayStatus;
    Ref<Label> labelReplayCount;
    Ref<SceneObject> objPrice;
    Ref<Label> labelPriceText;
    Ref<PriceTag> priceEntry;
    Ref<SceneObject> objInfoEligibility; // whom it admits, where that isn't everybody
    Ref<SceneObject> labelCompleted;
    Ref<SceneObject> objWon; // he has, and may again
    Ref<SceneObject> objProgress;
    Ref<Label> labelProgess;
    Ref<ProgressBar> barProgress;
    Ref<SceneObject> objLocked, objUnlocked;
    Ref<Label> labelLocked, labelLockedTitle;
    Ref<SceneObject> buttonClosed; // tells why
    Ref<Button> buttonSelect;
    Ref<Label> labelSelect;
    Ref<SceneObject> buttonRewards; // where there are any
    Ref<StarBurst> vfxUnlock;

    void Describe(Fields& f) override;
    void EnableDifficulty(const MapProgression& way, int difficulty, std::shared_ptr<EpisodeData> episode, int level,
                          const PanelMenuEpisodeSelect::Card& told);
    void EnableEpisode(int index, const std::string& title, EpisodeData& episode, const EpisodeProgressionData& record);
    void DisableEpisode() { Object().SetActive(false); }
    /// The one that the player most likely wants.
    void SetMain(bool isMain);
    bool IsOpen() const { return !m_locked && !m_completed && !m_isClosed; }

    virtual void OnButton_Select();
    virtual void OnButton_Rewards();
    void OnButton_Info();

private:
    using Card = PanelMenuEpisodeSelect::Card;

    void ShowLock(const std::string& title, const std::string& reason, int64_t opens);
    void ShowCosts(const Card& told);
    void ShowCaptured(std::optional<float> captured);
    Routine PlayUnlock();
    void ShowMap(EpisodeData& episode, int difficulty, float strength);
    void ShowState();

    std::shared_ptr<EpisodeData> m_episode;
    int m_index = 0;
    bool m_isEpisode = false;
    bool m_locked = false;
    bool m_completed = false;
    bool m_isClosed = false; // by its mode
    bool m_isOpening = false;
};
