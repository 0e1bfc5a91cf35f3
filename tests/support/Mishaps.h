// Exceptions that the game catches before it goes on, and sounds that it plays but doesn't have. They fail a test,
// unless it expects some.
#pragma once

#include <gtest/gtest.h>
#include <mutex>
#include <string>

class Mishaps : public testing::EmptyTestEventListener
{
public:
    Mishaps();

    /// Must be called if the running test expects some.
    static void Expect();

private:
    void OnTestStart(const testing::TestInfo&) override;
    void OnTestEnd(const testing::TestInfo&) override;

    static inline std::mutex guard; // they may come from any thread
    static inline std::string all;
    static inline bool isExpecting = false;
};
