// How long a fighter lies on the floor, by the cause of the fall. Times are in seconds.
#pragma once

class Fields;

struct SubKnockdownOptions
{
    float knockedOutTime = 2.0f;
    float standUpTime = 0.6f;
    bool hideHitBoxes = false; // whether the fighter can't be hit while getting up

    void Describe(Fields& f);
};

struct KnockDownOptions
{
    SubKnockdownOptions air;
    SubKnockdownOptions high;
    SubKnockdownOptions highLow;
    SubKnockdownOptions sweep;
    SubKnockdownOptions crumple;
    SubKnockdownOptions wallbounce;

    void Describe(Fields& f);
};
