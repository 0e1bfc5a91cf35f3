#include "screens/nodemap/MapBoss.h"

#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeDifficulty.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

void MapBoss::Show(Picture& where, EpisodeDifficulty* map)
{
    const EpisodeNode* last = map ? map->GetLastFight() : nullptr;
    OpponentData* boss = last ? map->GetNode(last->m_id)->GetOpponent(0, 0) : nullptr;
    const bool isKnown = boss && boss->MakeCharacter();
    where.SetEnabled(isKnown);
    if (isKnown) where.SetTexture(PanelMenuSquadObject::GetCharacterTexture(boss->m_characterDetails.get()));
}
