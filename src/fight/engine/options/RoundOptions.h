// How long a match lasts, and what is put back between its rounds. Times in seconds.
#pragma once

class Fields;

struct RoundOptions
{
    int totalRounds = 3;
    bool hasTimer = true;
    float timer = 99.0f;
    float timerSpeed = 100.0f; // speed of the round's clock in percent: 100 is real time
    float p1XPosition = -5.0f;
    float p2XPosition = 5.0f;
    float newRoundDelay = 1.0f;
    float idleTimer = 1.0f;
    bool resetLifePoints = true;
    bool resetPositions = true;
    bool allowMovement = true; // whether fighters may move before the round has begun
    bool freezeCamAfterOutro = false;

    void Describe(Fields& f);
};
