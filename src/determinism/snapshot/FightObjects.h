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
    /// Removes a fight object, or a part of one, from the fight at once. Must be called instead of Destroy(). The
    /// memory is freed once no saved state includes the object.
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
    /// A saved state of all fight objects: which ones existed, and where they were.
    class State
    {
    public:
        State() = default;
        ~State() { Clear(); }
        State(const State&) = delete;
        State& operator=(const State&) = delete;
        void Save();
        void Clear();

        // Brings back all removed objects, so that each finds its parent. Restore then removes those again that the
        // state doesn't include: the fight will create similar ones anew.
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
    static void FreeRemoved();

    static inline std::vector<std::unique_ptr<Entry>> s_all;
    static inline int s_keptStates = 0;
};
