// The controllers through which a lockstep match drives the fighters.
#pragma once

class HeapObject;

// At rest: none are installed.
class LocalMpLockstepWire
{
public:
    static bool IsInstalled() { return false; }
    static HeapObject* For(int player) { return nullptr; }
};
