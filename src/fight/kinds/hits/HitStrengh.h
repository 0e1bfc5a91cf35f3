// How hard a hit is.
#pragma once

#include "engine/base/NamedEnum.h"

// Grades how hard a hit is: twelve entries with descriptive names, then numbered ones from Custom9
// to Custom55, and MAX at the end. The number in a name isn't its position, as Custom9 is the
// thirteenth entry.
NAMED_ENUM(HitStrengh, Weak, Medium, Heavy, Crumple, Slap, Matslam_Long, Matslam_Short, Turnbuckle_Light,
           Turnbuckle_Heavy, Bonebreaker, Superheavy, Extreme, Custom9, Custom10, Custom11, Custom12, Custom13,
           Custom14, Custom15, Custom16, Custom17, Custom18, Custom19, Custom20, Custom21, Custom22, Custom23, Custom24,
           Custom25, Custom26, Custom27, Custom28, Custom29, Custom30, Custom31, Custom32, Custom33, Custom34, Custom35,
           Custom36, Custom37, Custom38, Custom39, Custom40, Custom41, Custom42, Custom43, Custom44, Custom45, Custom46,
           Custom47, Custom48, Custom49, Custom50, Custom51, Custom52, Custom53, Custom54, Custom55, MAX)
