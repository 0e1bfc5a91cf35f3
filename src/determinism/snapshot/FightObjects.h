// Scene objects that a fight turns on and that may go while it lasts: weapons, projectiles. A fight that is put back
// finds them as they were; an ordinary scene object stays gone.
#pragma once

#include "determinism/snapshot/ScenePlace.h"

#include <vector>

class SceneObject;

class FightObjects
{
public:
    /// From now on, it belongs to the fight's state, with its place and its components.
    static void Add(SceneObject& object);
    /// In place of Destroy(), and at once. Its memory goes when no state is left that knows it.
    static void Remove(SceneObject& object);
    /// Those that are there, in the order in which they were added.
    static std::vector<SceneObject*> Present();

    /// Which of them are there, and where.
    class State
    {
    public:
        State() = default;
        ~State() { Clear(); }
        State(const State&) = delete;
        State& operator=(const State&) = delete;
        void Save();
        void Restore() const;
        void Clear();

    private:
        struct Object
        {
            bool isThere = false;
            bool isSetActive = false;
            ScenePlace place;
        };
        std::vector<Object> m_objects; // in the order of s_all
        bool m_isKept = false;
    };

private:
    struct Entry
    {
        AnyRef object;
        bool isThere = true;
    };
    static void PutAway(Entry& entry);
    static SceneObject* BringBack(Entry& entry);
    static void Forget();

    static inline std::vector<Entry> s_all; // only grows while a state is kept
    static inline int s_keptStates = 0;
};
