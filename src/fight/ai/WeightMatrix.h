// Weighted answers of the computer opponent: for each situation, the moves that can answer it. Mixed from an easy and a
// hard matrix of the package, each of which a remote data file may replace.
#pragma once

#include "fight/kinds/eMoveType.h"

#include <map>
#include <string>
#include <vector>

class IRandomSource;
class Matrix;

struct MoveWeightContainer
{
    float m_weight = 0.0f;
    eMoveType m_moveClass = eMoveType::MAX;
};

class WeightMatrix
{
public:
    // the moves that answer a situation, with their weights; the heaviest comes first
    using Answers = std::vector<MoveWeightContainer>;

    /// Mixes an easy and a hard matrix for this difficulty. Cells that can't be read are logged and left out, so that
    /// there are fewer answers, or none.
    void ConfigureDecisionMatrix(const std::string& easy, const std::string& hard, int difficultyPercentage);
    /// The answers of a row, by its number; empty if there is no such row.
    const Answers& AnswersTo(int row) const;

protected:
    /// `rowNames` is the enumeration after whose members the matrix's rows are named.
    explicit WeightMatrix(const EnumTable& rowNames) : m_rowNames(&rowNames) {}

    /// Draws an answer by its weight, among those with at least the weight `least`; MAX if there is none.
    static eMoveType Draw(const Answers& answers, float least, IRandomSource& random);
    Answers* Row(int row);

private:
    void Mix(const Matrix& easy, const Matrix& hard, float hardShare);

    const EnumTable* m_rowNames;
    std::map<int, Answers> m_hashMap;
};
