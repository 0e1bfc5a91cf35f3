#include "Allocations.h"
#include "core/data/Matrix.h"
#include "core/helpers/Utility.h"

#include <benchmark/benchmark.h>

/// Returns a matrix of numbers by which the computer opponent chooses its moves, in its real size: a row for each move
/// of the player, and a column for each answer.
static Matrix Weights(int first)
{
    Matrix matrix;
    for (int i = 0; i < 17; ++i) matrix.columns.push_back("MOVE_TYPE_" + std::to_string(i));
    for (int row = 0; row < 17; ++row) {
        std::vector<std::string> values;
        for (int i = 0; i < 17; ++i) values.push_back(std::to_string(first + row * i));
        matrix.AddRow("MOVE_TYPE_" + std::to_string(row), values);
    }
    return matrix;
}

static void Table_ReadCellByTitles(benchmark::State& state)
{
    Matrix matrix = Weights(0);
    size_t cell = 0;
    long before = CountAllocations();
    for (auto _ : state) {
        const std::string& row = matrix.rows[cell / 17 % 17];
        benchmark::DoNotOptimize(Utility::ParseStrToInt(matrix.Get(row, matrix.columns[cell % 17]), 0));
        ++cell;
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(Table_ReadCellByTitles);

/// Measures mixing the numbers of an easy computer opponent with those of a hard one, as happens before each fight.
static void Table_MixTwoMatrices(benchmark::State& state)
{
    Matrix easy = Weights(0), hard = Weights(50);
    for (auto _ : state) {
        Matrix mixed = easy;
        for (const std::string& row : easy.rows) {
            for (const std::string& column : easy.columns) {
                int from = Utility::ParseStrToInt(easy.Get(row, column), 0),
                    to = Utility::ParseStrToInt(hard.Get(row, column), 0);
                mixed.Set(row, column, Json(static_cast<float>(from) - static_cast<float>(from - to) * 0.4f));
            }
        }
        benchmark::DoNotOptimize(mixed);
    }
}
BENCHMARK(Table_MixTwoMatrices)->Unit(benchmark::kMicrosecond);
