// How often the player has got through an event, what that brings him, and how much stronger his opponents are for it.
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
    Ref<Grid> gridLines; // a line for each of these
    Ref<Label> labelCompletions;
    Ref<SceneObject> objPoints;
    Ref<Label> labelPoints; // that each fight brings more
    Ref<Label> labelDifficultyTitle, labelDiffCompletions, labelDiffRatings;

    struct Bonus
    {
        std::string info;
        int completions = 0;                      // of all difficulties
        std::optional<int> points = std::nullopt; // in the season of alliances
        std::string difficulty;
        int difficultyCompletions = 0;
        float stronger = 0.0f; // in percent

        /// Of an event with a map, as it is on its way now.
        static Bonus Of(const std::shared_ptr<EventData>& event, int difficulty);
        bool HasGrown() const { return stronger >= 1.0f || points.value_or(0) > 0; }
    };

    void Describe(Fields& f) override;
    void ShowPopup(const Bonus& bonus);
};
