// What other players see of the local one in their lists, as it is now.
#pragma once

struct ProfileSelectData;

namespace PublicProfile {

const ProfileSelectData& Summary();

}
