/*
 * Picks a wrestler from the master collection and lets the LivingGuest beside this component show
 * them. A choice that still suits is kept, so repeated calls don't change the figure.
 */
#include "ui/shared/cards/Stranger.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/shared/LivingGuest.h"

LISTED_COMPONENT(Stranger);

void Stranger::Describe(Fields& f) { SKIPPED(f, m_who); }

void Stranger::SetOpponentOf(const CharacterDetails& wrestler)
{
    const auto suits = [&](const CharacterDetails& who) {
        return who.m_IsMale == wrestler.m_IsMale && who.m_eNames != wrestler.m_eNames;
    };
    if (m_who && suits(*m_who)) return;
    static size_t count = 0; // each stranger is another one
    std::vector<const CharacterDetails*> others;
    for (const auto& [key, who] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        if (suits(*who)) others.push_back(who.get());
    if (others.empty()) return;
    // The counter is common to all strangers and wraps around: three candidates give 0, 1, 2, 0.
    m_who = others[count++ % others.size()];
    LivingGuest::GuestBeside(*this).Show(*m_who);
}
