// A fighter's name, health and numbers against this opponent. Before fights of one against one, it also shows what
// changes them: boosts, and enhancements of the node.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/kinds/eBoostID.h"

#include <optional>
#include <span>

class CharacterDetails;
class EpisodeNode;
class Grid;
class Label;
class PanelMenuSquadSelectVersusBonusObject;
class ProgressBar;
class Sprite;

class SelectVersusInfo : public Component
{
public:
    Ref<Label> labelName, labelHealth, labelPower;
    Ref<ProgressBar> barHealth;
    // Only before fights of one against one
    Ref<Sprite> spriteAdvantage, spriteClass;
    Ref<Label> labelRating;
    Ref<Label> labelClass; // how the class changes the rating
    Ref<Grid> gridStars;
    Ref<SceneObject> objHero; // in the place of stars
    Ref<Sprite> spriteHero;
    Ref<SceneObject> widgetStat; // shows one number after the other
    Ref<Label> labelStatTitle, labelStat;
    Ref<Grid> gridStats; // a dot for each number
    Ref<Grid> gridBonus; // null in the info about a member of a team
    Ref<PanelMenuSquadSelectVersusBonusObject> bonusHealth, bonusDamage, bonusXP, bonusClass, bonusSuper, bonusEnhance;

    void OnFrame() override;
    void Describe(Fields& f) override;
    /// Shows a wrestler; null empties the object.
    /// `healthFactor` is the part of the health that is left; without it, the health with which the wrestler begins the
    /// next match.
    void SetInfo(const CharacterDetails* details, std::optional<float> healthFactor = {});
    void ToggleBadges(const CharacterDetails* details, bool isPlayer, const EpisodeNode& node);
    /// Shows the boosts of a player at another device.
    void ShowBoosts(std::span<const eBoostID> boosts);
    /// Shows the next number; after the last one, the first.
    void ShowNextStat();
    void OnButton_Abilities();
    void OnButton_Synergies();

private:
    void ShowClassAndStars();
    void ShowStat();
    void ShowGainOfClass();

    // Both belong to the screen's match
    const CharacterDetails* m_details = nullptr;
    const EpisodeNode* m_node = nullptr;
    bool m_isPlayer = true;
    int m_stat = 0;
};
