#include "screens/squad/upgrades/TrainingLadder.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/squad/upgrades/GainBar.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(TrainingLadder);

void TrainingLadder::Describe(Fields& f)
{
    MEMBERS(f, labelRank, labelLevel, labelExperience, barExperience, objMarks);
}

std::string TrainingLadder::Grown(float now, float then, const char* format)
{
    const std::string before = Texts::Fill(format, now), after = Texts::Fill(format, then);
    return then <= now || before == after ? before : before + " > [6BE38A]" + after + "[-]";
}

/// Marks the ends of all steps but the last one.
static void MarkSteps(SceneObject& marks, size_t steps)
{
    const auto rows = Rows::MakeRows<Sprite>(marks, "Component/LevelMark", std::max<size_t>(steps, 1) - 1);
    for (size_t i = 0; i < rows.size(); ++i) {
        const float place = static_cast<float>(i + 1) / static_cast<float>(steps);
        rows[i]->leftAnchor.relative = rows[i]->rightAnchor.relative = place;
        rows[i]->UpdateAnchors();
    }
}

void TrainingLadder::Show(int rank, int maxRank, const Levels::List& levels, const Place& now, const Place& then)
{
    const auto needed = [&](const Place& place) { return levels.at(static_cast<size_t>(place.level)).m_upgradeXp; };
    const auto steps = std::ranges::count_if(levels, [](const CharacterLevel& level) { return level.m_upgradeXp > 0; });
    const auto part = [&](const Place& place) {
        if (needed(place) == 0) return 1.0f; // the end of the rank
        const float inLevel = static_cast<float>(place.xp) / static_cast<float>(needed(place));
        return (static_cast<float>(place.level) + inLevel) / static_cast<float>(steps);
    };
    labelRank->SetText(Texts::Format("k_SQUAD_RANK_OF", rank + 1, maxRank + 1));
    const auto number = [](int level) { return static_cast<float>(level + 1); };
    labelLevel->SetText(Texts::Format("k_SQUAD_LEVEL_OF", Grown(number(now.level), number(then.level)), levels.size()));
    const bool isHigher = then.level > now.level || then.xp > now.xp;
    const std::string left = Texts::Fill(isHigher ? "[6BE38A]{0:n0}[-]" : "{0:n0}", needed(then) - then.xp);
    labelExperience->SetText(needed(then) > 0 ? Texts::Format("k_SQUAD_XP_LEFT", left, then.level + 2)
                                              : Texts::Get("k_MAX"));
    barExperience->Show(part(now), part(then));
    MarkSteps(*objMarks, static_cast<size_t>(steps));
}
