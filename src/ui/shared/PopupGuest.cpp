#include "ui/shared/PopupGuest.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "ui/shared/cards/Pose.h"

LISTED_COMPONENT(PopupGuest);

void PopupGuest::Describe(Fields& f) { MEMBERS(f, who); }

void PopupGuest::OnActivated()
{
    if (!who.empty() || !PlayerData::Exists()) return;
    const PlayerData::OwnedCharacters best = PlayerData::Current().GetTopCharacters(1);
    if (best.empty()) return;
    if (const auto figure = FigureOf(*best.front()->m_character)) Get<Picture>()->SetTexture(figure);
}
