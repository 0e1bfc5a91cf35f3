// What runs, saved states and their tests need to know of the fight. The fight installs itself as
// DeterminismMode::Fight; until then, these functions answer for an empty ring.
#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

class Animator;
class Described;
class DeterminismRunLog;
class FightStateWriter;
class HeapObject;
class IRootCapture;
class SceneObject;
struct DeterminismArmFile;

class IDeterministicFight
{
public:
    virtual ~IDeterministicFight() = default;

    // --- The fight's state

    /// Passes the roots to `state`: the objects from which all others of the fight's state can be reached. Their names
    /// and order never change.
    virtual void CaptureRoots(IRootCapture& state) {}
    /// Writes the state from which the hash of a step is made.
    virtual void WriteState(FightStateWriter& writer) {}
    /// Returns the definitions: objects that no step changes, and that saved states therefore leave out.
    virtual std::vector<HeapObject*> Definitions() { return {}; }
    /// The figure of a fighter. Its position, joints and clip belong to the fight's state, too. `object` is null if the
    /// fighter isn't there.
    struct Figure
    {
        std::string name; // the fighter's name in saved states: "p1", and so on
        SceneObject* object = nullptr;
        Animator* animator = nullptr;
    };
    virtual std::vector<Figure> Figures() { return {}; }
    /// A part of the fight that steps may change, whether saved states include it or not. Tests look here for values
    /// that saved states miss.
    struct Part
    {
        std::string owner; // name of the fighter to whom the part belongs: "p1", and so on
        Described* object = nullptr;
    };
    virtual std::vector<Part> Parts() { return {}; }
    /// Calls `restore`, which brings an earlier state back, and removes what was created since that state.
    virtual void GoBack(const std::function<void()>& restore) { restore(); }

    // --- The fight's steps

    /// Whether the fight can run steps.
    virtual bool HasSteps() { return false; }
    virtual void RunStep() {}
    /// These functions do at each step's beginning and end what is otherwise done once for each drawn frame.
    virtual void BeginStep() {}
    virtual void EndStep() {}

    // --- The fight's runs

    /// Prepares the fight for a run: from here on, it reports its first round and its end to DeterminismMode. Throws
    /// InvalidOperation if it can't begin as asked.
    virtual void BeginRun(const DeterminismArmFile& arm, DeterminismRunLog& log) {}
    /// The names of both players and of their fighters.
    struct LineUp
    {
        std::array<std::string, 2> names, characters;
        bool isTutorial = false;
    };
    virtual LineUp GetLineUp() { return {}; }
    /// Undoes BeginRun: players control their fighters again, and frames animate them. Also called after a failure,
    /// even if the run has only begun in part.
    virtual void EndRun() {}
};
