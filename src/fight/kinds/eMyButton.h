// The names of all moves of the game, independent of the fighters that have them and of their buttons.
#pragma once

#include "engine/base/NamedEnum.h"

// Numbers the moves in one consecutive run, from NONE at 0 to Goodnight_Kiss at 85. The EXTRA
// names take up numbers too: EXTRA_6 is 11, which puts Tap_1 at 12 and Swipe_1 at 26, so removing
// one would shift every later move. MAX is fixed at 1209, hence the numbers from 86 to 1208 have
// no name.
NAMED_ENUM(eMyButton, NONE, Dash_Back, Dash_Fwd, Dash_Fwd_Far, Taunt_Generic_1, Block, Charge_In, Charge_Attack,
           Charge_1, Charge_2, Charge_3, EXTRA_6, Tap_1, Tap_2, Tap_3, Tap_4, Tap_5, Tap_6, Tap_7, Tap_8, Tap_9, Tap_10,
           EXTRA_7, EXTRA_8, EXTRA_9, EXTRA_10, Swipe_1, Swipe_2, Swipe_3, Swipe_4, Swipe_5, Swipe_6, Swipe_7, Swipe_8,
           Swipe_9, Swipe_10, EXTRA_11, EXTRA_12, EXTRA_13, EXTRA_14, Tag_In, Tag_Out, EXTRA_15, EXTRA_16,
           Ladder_Attempt, Body_Slam, Press_Slam, Choke_Slam, Headbutt, Power_Bomb, Double_Bomb, Clothesline, Bear_Hug,
           Airplane_Spin, Spine_Buster, Side_Slam, Drill, Belly_Bump, Elbow_Drop, Giant_Swing, Running_Knee,
           Back_Breaker, Windmill, Drop_Kick, Cross_Body, Sky_Splash, Spin_Kick, Rising_Knee, Meteor, Ankle_Lock,
           Taunt_Heavy, Taunt_Light, Chin_Lock, Arm_Bar, Crab, Chair_Shot, Ladder_Splash, Hand_Over, Hammer_And_Nail,
           Land_Ho, Last_Dance, Climbing_Rose, Thunderclap, Origami, Weather_Vane, Goodnight_Kiss, MAX = 1209)
