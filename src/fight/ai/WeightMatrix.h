// Weighted answers of the computer opponent: for each thing that can happen, the moves with which he may answer it.
// Mixed from an easy and a hard matrix of the package, each of which a remote data file may replace.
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
    using Answers = std::vector<MoveWeightContainer>; // the heaviest first

    /// What can't be read is left out, and logged. Then he has fewer answers, or none.
    void ConfigureDecisionMatrix(const std::string& easy, const std::string& hard, int difficultyPercentage);
    /// By the row's number; empty where there is none.
    const Answers& AnswersTo(int row) const;

protected:
    /// Rows are called as the enumerators are.
    explicit WeightMatrix(const EnumTable& rowNames) : m_rowNames(&rowNames) {}

    /// Any answer by its weight, of those that weigh enough; MAX when there is none.
    static eMoveType Draw(const Answers& answers, float least, IRandomSource& random);
    Answers* Row(int row);

private:
    void Mix(const Matrix& easy, const Matrix& hard, float hardShare);

    const EnumTable* m_rowNames;
    std::map<int, Answers> m_hashMap;
};
