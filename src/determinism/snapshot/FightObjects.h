// Scene objects that matter to a fight and may disappear during it: weapons, projectiles, a camera's rig. Restoring a
// fight's state brings them back; other scene objects stay destroyed.
#pragma once

#include "determinism/snapshot/ScenePlace.h"

#include <memory>
#include <vector>

class SceneObject;

class FightObjects
{
public:
    /// Makes the object, with everything below it, a part of the fight's state: positions, activity and components.
    static void Add(SceneObject& object);
    /// Replaces Destroy() for these objects and their parts, and takes effect at once. Their memory is freed once no
    /// saved state includes them.
    static void Remove(SceneObject& object);
    /// Returns all existing fight objects with their parts, in the order in which they were added.
    static std::vector<SceneObject*> Present();

private:
    struct Entry
    {
        AnyRef object;
        int states = 0; // number of saved states that include the object
    };

public:
    /// The existing fight objects with their positions, for a saved state.
    class State
    {
    public:
        State() = default;
        ~State() { Clear(); }
        State(const State&) = delete;
        State& operator=(const State&) = delete;
        void Save();
        void Clear();

        // Brings back all removed objects, so that each finds its parent. Restore then removes those that the state
        // doesn't include: the fight will create similar ones again.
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
