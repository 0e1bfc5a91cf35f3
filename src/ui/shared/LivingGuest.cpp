#include "ui/shared/LivingGuest.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"

LISTED_COMPONENT(LivingGuest);

void LivingGuest::Describe(Fields& f)
{
    MEMBERS(f, isGlad);
    SKIPPED(f, m_isThere);
}

/// Chooses one of the player's wrestlers, unless the popup has named one since it was made.
void LivingGuest::OnFrame()
{
    if (m_isThere || !Get<Picture>()->IsEnabled()) return;
    constexpr int most = 4; // the wrestlers who take turns
    static size_t count = 0;
    const auto best = PlayerData::Exists() ? PlayerData::Current().GetTopCharacters(most) : PlayerData::OwnedCharacters();
    if (best.empty()) return Object().SetActive(false);
    Show(*best[count++ % best.size()]->m_character);
}

void LivingGuest::Show(const CharacterDetails& wrestler)
{
    m_isThere = true;
    OnShown(*Get<Picture>(), wrestler, isGlad);
}
