// The local player's current entry in other players' lists.
#pragma once

struct ProfileSelectData;

namespace PublicProfile {

const ProfileSelectData& Summary();

}
