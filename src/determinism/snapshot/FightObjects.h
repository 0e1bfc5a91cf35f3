// Scene objects that a fight turns on and that may go while it lasts: weapons, projectiles, a camera's rig. A fight that
// is put back finds them as they were; an ordinary scene object stays gone.
#pragma once

#include "determinism/snapshot/ScenePlace.h"

#include <memory>
#include <vector>

class SceneObject;

class FightObjects
{
public:
    /// From now on, it belongs to the fight's state with all that stands below it: places, activity and components.
    static void Add(SceneObject& object);
    /// In place of Destroy(), and at once, for one of them or a part of it. Its memory goes when no state is left that
    /// knows it.
    static void Remove(SceneObject& object);
    /// Those that are there, parts included, in the order in which they were added.
    static std::vector<SceneObject*> Present();

private:
    struct Entry
    {
        AnyRef object;
        int states = 0; // that know it
    };

public:
    /// Which of them are there, and how.
    class State
    {
    public:
        State() = default;
        ~State() { Clear(); }
        State(const State&) = delete;
        State& operator=(const State&) = delete;
        void Save();
        void Clear();

        // First all are there, so that whatever hangs on one can go back to its place. Then those that the state doesn't
        // know are away: the fight will make others like them.
        static void BringAllBack();
        void Restore() const;

    private:
        struct Object
        {
            Entry* entry;
            ScenePlace place;
        };
        std::vector<Object> m_objects;
        bool m_isKept = false;
    };

private:
    static void PutAway(SceneObject& object);
    static void Forget();

    static inline std::vector<std::unique_ptr<Entry>> s_all;
    static inline int s_keptStates = 0;
};
