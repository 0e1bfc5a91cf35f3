// A card of PanelMenuEpisodeSelect, for an episode or a difficulty: what awaits the player there, or how to open it.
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
struct EpisodeProgressionData;

class PanelMenuEpisodeSelectObject : public Component
{
public:
    Ref<Label> labelTitle;
    Ref<Sprite> textureEpisode;    // in the colour of the difficulty; grey while the player can't go there
    Ref<Picture> textureCharacter; // the last opponent on the card's map
    Ref<Grid> gridStats;           // contains the lines that tell about the card's map
    Ref<Label> labelRating, labelFights, labelEnergyRequired;
    Ref<SceneObject> objReplayStatus;
    Ref<Label> labelReplayCount;
    Ref<SceneObject> objPrice;
    Ref<Label> labelPriceText;
    Ref<PriceTag> priceEntry;
    Ref<SceneObject> objInfoEligibility; // shows whom the map admits, if that isn't everybody
    Ref<SceneObject> labelCompleted;
    Ref<SceneObject> objWon; // shown if the player has won the difficulty and may win it again
    Ref<SceneObject> objProgress;
    Ref<Label> labelProgess;
    Ref<ProgressBar> barProgress;
    Ref<SceneObject> objLocked, objUnlocked;
    Ref<Label> labelLocked, labelLockedTitle;
    Ref<SceneObject> buttonClosed; // explains how to open the card, if its own text can't
    Ref<Button> buttonSelect;
    Ref<Label> labelSelect;
    Ref<SceneObject> buttonRewards; // shown if there are rewards
    Ref<StarBurst> vfxUnlock;

    void Describe(Fields& f) override;
    void EnableDifficulty(const MapProgression& way, int difficulty, std::shared_ptr<EpisodeData> episode, int level,
                          const PanelMenuEpisodeSelect::Card& told);
    void EnableEpisode(int index, const std::string& title, EpisodeData& episode, const EpisodeProgressionData& record);
    void DisableEpisode() { Object().SetActive(false); }
    /// Highlights the card that the player most likely wants.
    void SetMain(bool isMain);
    /// The rating that a team should have for the card's map.
    int Rating() const { return m_rating; }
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
    int m_rating = 0;
    bool m_isEpisode = false;
    bool m_locked = false;
    bool m_completed = false;
    bool m_isClosed = false; // whether the mode has closed the card
    bool m_isOpening = false;
};
