// Exceptions that the game catches and goes on after. A test in which one comes fails, unless it expects some.
#pragma once

#include <gtest/gtest.h>
#include <mutex>
#include <string>

class Mishaps : public testing::EmptyTestEventListener
{
public:
    Mishaps();

    /// Of the test that runs.
    static void Expect();

private:
    void OnTestStart(const testing::TestInfo&) override;
    void OnTestEnd(const testing::TestInfo&) override;

    static inline std::mutex guard; // they come from any thread
    static inline std::string all;
    static inline bool isExpecting = false;
};
