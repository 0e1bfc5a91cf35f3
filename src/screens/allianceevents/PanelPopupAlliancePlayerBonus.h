// Tells how often the player has completed an event, how many points that adds, and how much stronger the opponents
// have become.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <optional>

class EventData;
class Grid;
class Label;

class PanelPopupAlliancePlayerBonus : public PopUpBase
{
public:
    Ref<Label> labelInfo;
    Ref<Grid> gridLines; // contains the popup's lines
    Ref<Label> labelCompletions;
    Ref<SceneObject> objPoints;
    Ref<Label> labelPoints; // the additional points for each fight
    Ref<Label> labelDifficultyTitle, labelDiffCompletions, labelDiffRatings;

    struct Bonus
    {
        std::string info;
        int completions = 0; // how often the player has completed the event, in all difficulties together
        // additional points that each fight brings in the season of alliances; absent if the event doesn't count for it
        std::optional<int> points = std::nullopt;
        std::string difficulty;
        int difficultyCompletions = 0;
        float stronger = 0.0f; // how much stronger the opponents are, in percent

        /// Returns the player's present bonus in an event with a map.
        static Bonus Of(const std::shared_ptr<EventData>& event, int difficulty);
        bool HasGrown() const { return stronger >= 1.0f || points.value_or(0) > 0; }
    };

    void Describe(Fields& f) override;
    void ShowPopup(const Bonus& bonus);
};
