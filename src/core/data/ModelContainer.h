// A table with typed columns, whose rows become records. Cells may refer to rows of other tables, and the table may be
// a view of some rows of a shared one.
#pragma once

#include "core/data/Column.h"
#include "core/data/Container.h"
#include "core/data/ISynchronizeProtocol.h"

class ModelContainer : public Container
{
public:
    std::shared_ptr<ModelContainer> sharedContainer; // if this table is a view: the table whose rows it shows
    std::vector<Column> columns;
    std::vector<Row> rows;
    std::vector<int> sharedRows; // if this table is a view: indexes of the rows that it shows, in their order
    SyncProtocol syncProtocol;   // reads and writes cells that can change
    std::string className;       // class of the records that GetCollection returns
    std::string path;            // path under which changed cells are stored; empty: the table never changes
    bool renderCommon = false;   // only matters for tools that edit the game's data

    ~ModelContainer() override;
    void Describe(Fields& f) override;
    void OnLoaded() override;

    bool isShared() const { return sharedContainer != nullptr; }
    std::vector<std::string> columnsName() const;
    const std::vector<Row>& fRows() const { return isShared() ? sharedContainer->rows : rows; }
    int Count() const override;
    bool Any() const override { return Count() > 0 && !Source().columns.empty(); }

    // Return or set a cell's value. If the column is given by its number, the cell belongs to this table itself. If it
    // is given by its title, the cell belongs to the row that a view shows, where it can only be read.
    ReferenceValue GetObject(int row, int column) const override;
    void SetObject(const ReferenceValue& value, int row, int column) override;
    ReferenceValue GetObject(int row, std::string_view columnTitle) const override;
    void SetObject(const ReferenceValue& value, int row, std::string_view columnTitle) override;
    /// Returns the table to which the cell refers, and the row in it. Null and 0 if it refers to none.
    std::shared_ptr<ModelContainer> GetReference(int row, std::string_view columnTitle) const;
    int GetReferenceIndex(int row, std::string_view columnTitle) const;

    void Load();
    void Save();

    /// Returns the table's own rows as records, filled from their cells. Empty if the table is for another class.
    template <class T> std::vector<T> GetCollection() const // At rest: a packaged table that the game reads as records
    {
        std::vector<T> items(className == TypeName(typeid(T)) ? rows.size() : 0);
        for (size_t i = 0; i < items.size(); ++i) FillTexts(i, FieldsOf<T>(), &items[i]);
        return items;
    }

private:
    const ModelContainer& Source() const { return isShared() ? *sharedContainer : *this; }
    /// Returns the row with this number; for a view, the row that it shows there. Null if there is none.
    const Row* SourceRow(int row) const;
    int ColumnIndex(std::string_view title) const;
    void FillTexts(size_t row, const FieldTable& table, void* record) const;

    bool m_isLoaded = false; // false if the table couldn't be loaded; then it must not overwrite the stored cells
};
