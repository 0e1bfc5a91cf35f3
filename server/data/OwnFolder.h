// The servers' folder while they run: no other program may use it, and its database must be sound.
//
//     OwnFolder folder("server-data");
//     if (const Result<void> taken = folder.Take(); !taken) return Tell(taken.Error());
//     bool isSound = RunServers(folder);
//     if (isSound) folder.Leave();
#pragma once

#include "engine/base/Result.h"

#include <string>

namespace Servers {

class OwnFolder
{
public:
    explicit OwnFolder(std::string path) : m_path(std::move(path)) {}
    OwnFolder(const OwnFolder&) = delete;
    ~OwnFolder();

    /// Locks the folder for this program. If the servers didn't end in good order, or somebody else has written to the
    /// database since, checks the whole database, which takes half a minute for 100,000 accounts. The failure tells
    /// what is wrong.
    Result<void> Take();
    /// Whether the database is still as the servers left it, so that nothing in it can have been damaged.
    bool IsAsLeft() const { return m_isAsLeft; }
    /// Called when the servers have ended in good order, and the database is closed: the next start needn't check it.
    void Leave() const;

private:
    /// Returns a text that changes whenever somebody writes to the database; empty if it isn't closed.
    std::string StateOfDatabase() const;
    Result<void> CheckAll() const;

    const std::string m_path;
    int m_lock = -1; // the open file "running", which contains the database's state while no servers run
    bool m_isAsLeft = false;
};

}
