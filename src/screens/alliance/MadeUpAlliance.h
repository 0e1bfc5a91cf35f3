// An alliance with invented members, for looking at the alliance's screens without a server.
#pragma once

#include <memory>

class QV_Clan;

namespace MadeUpAlliance {

std::shared_ptr<QV_Clan> Clan();

}
