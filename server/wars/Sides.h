// What the files of this folder share: how far a war is, whom its sides have put up, and what they have won.
#pragma once

#include "server/wars/Wars.h"
#include "social/alliance/AllianceMessage.h"
#include "social/war/ActiveMemberInfo.h"

namespace Servers::Wars {

/// Of a league that is one; the end of a phase, by its name.
int64_t EndOf(const Json& league, const char* phase);
/// Its record, as it is by now.
Json& RecordOf(Documents& documents, const Json& league);

/// In its feed, which each member reads in his language.
void TellAlliance(Documents& documents, const Json& clan, const Json& by, eAllianceActivityCustomMessageState what,
                  const std::string& league, const std::vector<std::string>& fields);
/// What was told there too early.
void TakeBack(Documents& documents, const Json& clan, eAllianceActivityCustomMessageState what,
              const std::string& league);

/// As games keep whom their players bring, and whom they put up where.
std::string KeyOf(const std::string& league, const std::string& member);
/// Whom a member has put up where.
std::vector<DefendingCharacterData> PutUpBy(const Json& text);

/// As a side's record calls it.
std::string NameOf(int node);
double ScoreOf(const Json& side);
/// Where boards find it.
void Publish(Documents& documents, const std::string& clan, const std::string& league, const Json& side);

// --- Made-up alliances, and made-up members of others

/// They defend as others do: games read it there. Some wait until the battle begins.
void PutUpMadeUp(Documents& documents, const std::string& league, const Json& war);
/// Those who have waited guard what is still free.
void PutUpTheRest(Documents& documents, const std::string& league, const Json& war);
/// They fight, too: now and then another member wins a node, half of them until the end. Games see it as they see all
/// others, by the members' scores. However often somebody looks, the same ones win the same nodes.
void MoveMadeUp(Documents& documents, const Json& league, Json& war);

}
