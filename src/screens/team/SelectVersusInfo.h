// A fighter's name, health and numbers, as they are against his present opponent. Before fights of one against one, it
// also shows what changes the numbers: boosts, and enhancements of the node.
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
    // This member and the following ones are only used before fights of one against one.
    Ref<Sprite> spriteAdvantage, spriteClass;
    Ref<Label> labelRating;
    Ref<Label> labelClass; // how much the opponent's class changes the rating
    Ref<Grid> gridStars;
    Ref<SceneObject> objHero; // an emblem, shown for wrestlers who have it in place of stars
    Ref<Sprite> spriteHero;
    // what ShowDetails shows and hides, and the smaller plate that lies behind the rest while the details are hidden
    Ref<SceneObject> objDetails, objPlate;
    Ref<SceneObject> widgetStat; // shows the wrestler's numbers one after the other
    Ref<Label> labelStatTitle, labelStat;
    Ref<Grid> gridStats; // one dot for each of the numbers that widgetStat shows
    Ref<Grid> gridBonus; // the badges for boosts and enhancements; null in the popup about a member of the team
    Ref<PanelMenuSquadSelectVersusBonusObject> bonusHealth, bonusDamage, bonusXP, bonusClass, bonusSuper, bonusEnhance;

    void OnFrame() override;
    void Describe(Fields& f) override;
    /// Shows a wrestler; null empties the object. `healthFactor` is the part of his health that is left, from 0 to 1;
    /// if it is absent, the wrestler's own health at the start of the next match is shown.
    void SetInfo(const CharacterDetails* details, std::optional<float> healthFactor = {});
    void ToggleBadges(const CharacterDetails* details, bool isPlayer, const EpisodeNode& node);
    /// Shows the boosts of a player at another device.
    void ShowBoosts(std::span<const eBoostID> boosts);
    /// The part of the usual health and damage that is left to an opponent who was weakened for beginners; 1 for
    /// others.
    static float WeakenedTo(const CharacterDetails& who);
    /// Shows or hides everything but the name, class, stars, rating and health.
    void ShowDetails(bool areShown);
    /// Shows the wrestler's next number; after the last one, the first.
    void ShowNextStat();
    void OnButton_Abilities();
    void OnButton_Synergies();

private:
    void ShowClassAndStars();
    void ShowStat();
    void ShowGainOfClass();

    // The shown wrestler, and the node of his fight. Both belong to the screen's match, which must exist as long as
    // they are shown.
    const CharacterDetails* m_details = nullptr;
    const EpisodeNode* m_node = nullptr;
    bool m_isPlayer = true;
    int m_stat = 0;
};
