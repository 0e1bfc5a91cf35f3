#include "ui/shared/LivingGuest.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

LISTED_COMPONENT(LivingGuest);

void LivingGuest::Describe(Fields& f)
{
    MEMBERS(f, isGlad, isReady);
    SKIPPED(f, m_who);
}

/// The player's wrestlers who take turns.
static PlayerData::OwnedCharacters Hosts()
{
    constexpr int most = 4;
    return PlayerData::Exists() ? PlayerData::Current().GetTopCharacters(most) : PlayerData::OwnedCharacters();
}

/// Leaves no room beside the popup if nobody can stand there. This is decided at once, so that the popup's buttons are
/// where the player presses them.
void LivingGuest::OnActivated()
{
    if (m_who.empty() && Hosts().empty()) Object().SetActive(false);
}

/// Chooses one of the player's wrestlers, unless the popup has named one since it was made.
void LivingGuest::OnFrame()
{
    static size_t count = 0;
    if (!m_who.empty() || !Get<Picture>()->IsEnabled()) return;
    if (const auto hosts = Hosts(); !hosts.empty()) Show(*hosts[count++ % hosts.size()]->m_character);
}

void LivingGuest::Show(const CharacterDetails& wrestler)
{
    const std::string who = wrestler.GetCharacterIcon(true);
    if (m_who == who) return;
    m_who = who;
    Object().SetActive(true);
    OnShown(*this, wrestler);
}
