/*
 * Builds one table of weighted answers from two named matrices and draws moves from it. Each
 * matrix is loaded from the package, checked, and then replaced by a remote file of the same name
 * if the whole of that file passes the same check. What comes out of loading is therefore either a
 * matrix with known titles and whole numbers, or one without cells. The mixing relies on this,
 * since it looks up titles without testing the results.
 */
#include "fight/ai/WeightMatrix.h"

#include "core/data/MatrixContainer.h"
#include "core/helpers/StringIdentifier.h"
#include "core/helpers/Utility.h"
#include "determinism/services/IRandomSource.h"
#include "engine/base/EnumTable.h"
#include "engine/data/JsonRecords.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>
#include <charconv>
#include <set>

namespace {

// The limit handed to the parser for a remote matrix, 1,048,576 bytes.
constexpr size_t mostMatrixBytes = 1 << 20;

// The number has to fill the text completely: "12" and "-5" pass, while "", " 12", "12a" and a
// number too large for an int don't.
bool IsWholeNumber(const std::string& text)
{
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

/// Whether each title is a name in the enumeration, and occurs only once.
bool AreTitles(const std::vector<std::string>& titles, const EnumTable& names)
{
    // A set drops repeated titles, so its size differs from the list's as soon as one occurs
    // twice.
    const std::set<std::string> distinct(titles.begin(), titles.end());
    return distinct.size() == titles.size() &&
           std::ranges::all_of(titles, [&](const std::string& title) { return names.Value(title).has_value(); });
}

/// Describes the first error; empty if there is none.
std::string WhatIsWrong(const Matrix& matrix, const EnumTable& rowNames)
{
    // Without this test an empty matrix would pass, because the loops below would find nothing to
    // object to.
    if (matrix.rows.empty() || matrix.columns.empty()) return "it has no cells";
    if (!AreTitles(matrix.rows, rowNames)) return "a row is unknown, or there twice";
    if (!AreTitles(matrix.columns, NamesOf(eMoveType()))) return "a column is unknown, or there twice";
    for (const std::string& row : matrix.rows)
        for (const std::string& column : matrix.columns)
            if (!IsWholeNumber(matrix.Get(row, column))) return row + " / " + column + " is no whole number";
    return "";
}

/// Takes a remote matrix only if all of it is valid.
void UseRemoteMatrix(Matrix& matrix, const std::string& name, const EnumTable& rowNames)
{
    const std::string file = StringIdentifier::CDN_PATH_AI_MATRICES + name + ".txt";
    const std::string text = PluginsManager::GetFileData(file);
    // A remote file without text is no error; the packaged matrix stays and nothing is logged.
    if (text.empty()) return;
    const Result<Matrix> remote = ParseRecord<Matrix>(text, KeyMatch::Exact, {.bytes = mostMatrixBytes});
    const std::string wrong = remote ? WhatIsWrong(*remote, rowNames) : remote.Error();
    if (wrong.empty())
        matrix = *remote;
    else
        GameLog::Error("The packaged matrix stays, for " + file + " can't be used: " + wrong);
}

/// Returns the matrix of this name; one without cells if the package has none.
Matrix LoadMatrix(const std::string& name, const EnumTable& rowNames)
{
    const std::string path = StringIdentifier::SO_PATH_AI_CONFIG_COUNTER_MATRICES + name;
    const auto packaged = Resources::Load<MatrixContainer>(path);
    Matrix matrix = packaged ? *packaged : Matrix();
    const std::string wrong = WhatIsWrong(matrix, rowNames);
    if (!wrong.empty()) {
        GameLog::Error(path + " can't be used: " + wrong);
        matrix = Matrix();
    }
    // This also runs when the packaged matrix is missing or was rejected, so a remote file alone
    // can supply the matrix.
    UseRemoteMatrix(matrix, name, rowNames);
    return matrix;
}

float Weight(const Matrix& matrix, const std::string& row, const std::string& column)
{
    return static_cast<float>(Utility::ParseStrToInt(matrix.Get(row, column), 0));
}

}

void WeightMatrix::ConfigureDecisionMatrix(const std::string& easy, const std::string& hard, int difficultyPercentage)
{
    const Matrix easyMatrix = LoadMatrix(easy, *m_rowNames), hardMatrix = LoadMatrix(hard, *m_rowNames);
    // Mixing appends to the rows, so answers of an earlier configuration would otherwise stay
    // among the new ones.
    m_hashMap.clear();
    // If only one of the matrices exists, it is used for both.
    const Matrix& first = easyMatrix.Any() ? easyMatrix : hardMatrix;
    // If neither matrix has cells, both arguments are empty, the table stays empty and every row
    // has no answers.
    Mix(first, hardMatrix.Any() ? hardMatrix : first, static_cast<float>(difficultyPercentage) / 100.0f);
}

// Moves each weight from easy towards hard by the share: 10 and 30 at 25 percent give 10 + 20 *
// 0.25 = 15. Rows and columns are taken from the first matrix, so those that only the second one
// has are left out.
void WeightMatrix::Mix(const Matrix& easy, const Matrix& hard, float hardShare)
{
    for (const std::string& row : easy.rows) {
        Answers& answers = m_hashMap[*m_rowNames->Value(row)];
        for (const std::string& column : easy.columns) {
            const float weight = Weight(easy, row, column);
            answers.push_back(
                {weight + (Weight(hard, row, column) - weight) * hardShare, *EnumFrom<eMoveType>(column)});
        }
        // Answers of equal weight keep the order of their columns.
        std::ranges::stable_sort(answers, std::greater(), &MoveWeightContainer::m_weight);
    }
}

const WeightMatrix::Answers& WeightMatrix::AnswersTo(int row) const
{
    // Returned by reference, so the empty list has to outlive the call.
    static const Answers none;
    auto answers = m_hashMap.find(row);
    return answers == m_hashMap.end() ? none : answers->second;
}

// The pointer holds until the matrix is configured again, which clears the table.
WeightMatrix::Answers* WeightMatrix::Row(int row)
{
    auto answers = m_hashMap.find(row);
    return answers == m_hashMap.end() ? nullptr : &answers->second;
}

// With weights 50, 30 and 20 and a least weight of 25, the total is 80. A drawn 60 lies above the
// first sum, 50, but not above the second, 80, so the second move is chosen.
eMoveType WeightMatrix::Draw(const Answers& answers, float least, IRandomSource& random)
{
    float total = 0.0f;
    for (const MoveWeightContainer& answer : answers)
        if (answer.m_weight >= least) total += answer.m_weight;
    const float drawn = random.Range(0.0f, total);
    eMoveType chosen = eMoveType::MAX;
    float sum = 0.0f;
    for (const MoveWeightContainer& answer : answers) {
        if (answer.m_weight < least) continue;
        // Set before the sum is tested, so that the last answer that is heavy enough stands even
        // if rounding kept the sum below the drawn number.
        chosen = answer.m_moveClass;
        if (drawn <= (sum += answer.m_weight)) break;
    }
    return chosen;
}
