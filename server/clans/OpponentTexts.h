// What members share about events in which all of them wear down the same strong opponents. Each member tells the
// damage that they have done. An opponent is beaten once that adds up to its health.
#pragma once

#include "server/clans/SharedTexts.h"

namespace Servers::OpponentTexts {

bool Are(const TextChange& change);
std::string After(const TextChange& change);

}
