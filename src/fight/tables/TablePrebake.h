// Makes the missing tables for all clips of both fighters before the round begins. Exists only during runs that read
// the motion of clips from tables.
#pragma once

#include "determinism/tables/BakeJob.h"
#include "determinism/tables/TableExchange.h"

class TablePrebake
{
public:
    /// In a match between two devices, prepares to receive a part of the tables from the other device.
    TablePrebake();

    /// Spends a few milliseconds on making missing tables. Always makes at least those of one clip.
    void Tick();
    bool IsDone() const;
    bool HasWork() const;
    std::string Progress() const;
    std::string Describe() const;
    std::string DescribeExchange() const;

private:
    bool BuildJobs();
    void BakeSome();

    std::vector<BakeJob> Jobs;
    bool m_areJobsBuilt = false; // whether it is known which tables are missing; true once both fighters exist
    size_t m_nextJob = 0;
    int m_baked = 0;
    double m_ms = 0.0;
    std::unique_ptr<TableExchange> m_exchange;
    std::string m_whyNoExchange;
};
