// A packaged matrix that a remote data file may replace. One has the numbers by which the computer opponent chooses its
// moves; others belong to versus fights.
#pragma once

#include "core/data/Container.h"
#include "core/data/Matrix.h"

class MatrixContainer : public Container, public Matrix
{
public:
    void Describe(Fields& f) override { Matrix::Describe(f); }
    void OnLoaded() override { Complete(); }

    int Count() const override { return Matrix::Count(); }
    bool Any() const override { return Matrix::Any(); }
    ReferenceValue GetObject(int row, int column) const override { return Matrix::GetObject(row, column); }
    void SetObject(const ReferenceValue& value, int row, int column) override;
    ReferenceValue GetObject(int row, std::string_view columnTitle) const override;
    void SetObject(const ReferenceValue& value, int row, std::string_view columnTitle) override;

    /// Reads the remote file with this table's name. If there is none, or it can't be read, nothing changes.
    void Load();
    void LoadVSWeightMatrix();
    /// Writes the table into the data folder, under its path in the package. For tools that edit the game's data.
    bool Save() const;
    bool VSWeightMatrix() const; // writes the weights for Versus. At rest: a tool that edits the game's data

private:
    std::string FileName() const;
    void LoadFrom(const std::string& fileName);
    bool SaveTo(const std::string& fileName) const;
};
