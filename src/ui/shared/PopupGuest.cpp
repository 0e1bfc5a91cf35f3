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
        const auto figure = FittingFigureOf(*owned->m_character);
        if (figure) return Get<Picture>()->SetTexture(figure);
    }
}

std::shared_ptr<Texture> PopupGuest::FittingFigureOf(const CharacterDetails& wrestler) const
{
    return Text::Contains(spreading, wrestler.GetCharacterIcon(false)) ? nullptr : FigureOf(wrestler);
}

void PopupGuest::Show(const CharacterDetails& wrestler)
{
    const auto figure = FittingFigureOf(wrestler);
    Object().SetActive(figure != nullptr);
    if (figure) Get<Picture>()->SetTexture(figure);
}
