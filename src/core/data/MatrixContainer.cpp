#include "core/data/MatrixContainer.h"

#include "core/data/iCDNEngineJSON.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Storage.h"

void MatrixContainer::SetObject(const ReferenceValue& value, int row, int column)
{
    Matrix::SetObject(value, row, column);
}

ReferenceValue MatrixContainer::GetObject(int row, std::string_view columnTitle) const
{
    return GetObject(row, ColumnIndex(columnTitle));
}
void MatrixContainer::SetObject(const ReferenceValue& value, int row, std::string_view columnTitle)
{
    SetObject(value, row, ColumnIndex(columnTitle));
}

std::string MatrixContainer::FileName() const { return StringIdentifier::CDN_PATH_AI_MATRICES + Name() + ".txt"; }

void MatrixContainer::LoadFrom(const std::string& fileName)
{
    // a table can't have more cells than this; otherwise, a small damaged file could ask for any amount of memory
    constexpr size_t mostCells = 1 << 16;
    Matrix read = *this;
    if (!iCDNEngineJSON().GetObject(fileName, read) || read.rows.size() * read.columns.size() > mostCells) return;
    read.Complete();
    static_cast<Matrix&>(*this) = std::move(read);
}
void MatrixContainer::Load() { LoadFrom(FileName()); }
void MatrixContainer::LoadVSWeightMatrix() { LoadFrom(StringIdentifier::CDN_PATH_VS_CHAR_WEIGHTS); }

bool MatrixContainer::SaveTo(const std::string& fileName) const
{
    Matrix matrix = *this;
    // the file can't contain references, so only the texts of the cells are kept
    for (Row& row : matrix.cells) row = Row(row.cells);
    return Storage::Write("Resources/QuovaneGamesData/game_variable_api_files/cdn_files/" + fileName,
                          ToJson(matrix).Write());
}
bool MatrixContainer::Save() const { return SaveTo(FileName()); }
bool MatrixContainer::VSWeightMatrix() const { return SaveTo(StringIdentifier::CDN_PATH_VS_CHAR_WEIGHTS); }
