#include "screens/nodemap/MapBoss.h"

#include "engine/data/Resources.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeDifficulty.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"
#include "ui/shared/cards/Pose.h"

/// Returns the map's last opponent; null if there is none, or if the game has no such wrestler.
static const CharacterDetails* BossOf(EpisodeDifficulty* map)
{
    const EpisodeNode* last = map ? map->GetLastFight() : nullptr;
    OpponentData* boss = last ? map->GetNode(last->m_id)->GetOpponent(0, 0) : nullptr;
    return boss && boss->MakeCharacter() ? boss->m_characterDetails.get() : nullptr;
}

void MapBoss::Show(Picture& where, EpisodeDifficulty* map)
{
    const CharacterDetails* boss = BossOf(map);
    where.SetEnabled(boss);
    if (boss) where.SetTexture(PanelMenuSquadObject::GetCharacterTexture(boss));
}

void MapBoss::ShowLarge(Picture& where, EpisodeDifficulty* map)
{
    const CharacterDetails* boss = BossOf(map);
    where.SetEnabled(boss);
    if (boss) ShowFigure(where, *boss);
}

void MapBoss::ShowFigure(Picture& where, const CharacterDetails& wrestler)
{
    constexpr Vec4 whole{0.0f, 0.0f, 1.0f, 1.0f}, aboveHips{0.25f, 0.5f, 0.75f, 1.0f};
    const auto figure = FigureOf(wrestler);
    where.SetTexture(figure ? figure : PanelMenuSquadObject::GetCharacterTexture(&wrestler));
    where.SetTextureRect(figure ? aboveHips : whole);
}
