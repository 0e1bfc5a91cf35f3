#include "ui/shared/PopupGuest.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/cards/Pose.h"

#include <climits>

LISTED_COMPONENT(PopupGuest);

void PopupGuest::Describe(Fields& f) { MEMBERS(f, who, spreading); }

void PopupGuest::OnActivated()
{
    if (!who.empty() || !PlayerData::Exists()) return;
    for (const auto& owned : PlayerData::Current().GetTopCharacters(INT_MAX)) {
        const CharacterDetails& wrestler = *owned->m_character;
        const auto figure = FigureOf(wrestler);
        if (!figure || Text::Contains(spreading, wrestler.GetCharacterIcon(false))) continue;
        return Get<Picture>()->SetTexture(figure);
    }
}
