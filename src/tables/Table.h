// Reads the configuration tables: texts of comma-separated cells, a header line, then one record a line.
//
//     const TableFormat<MusicStruct> musicTable{"MusicConfig", {
//         {0, &MusicStruct::MusicID}, {1, &MusicStruct::MusicFileName}, {2, &MusicStruct::Detail},
//     }};
//     void LoadMusic(DataSet& data) { ReadInto(data.Of<TemplateMusic>(), musicTable, &MusicStruct::MusicID); }
//
// A row that can't be read ends its table, and so does a repeated key, unless the table says otherwise: the rows before
// it stay, and one line in the log names file, line and column.
#pragma once

#include <fmt/format.h>

#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "core/typeParser.h"
#include "engine/Math.h"

/// Ends the table that is being read.
struct BadCell : std::runtime_error {
    BadCell(int column, const std::string& reason) : std::runtime_error(reason), column(column) {}
    int column;
};

// What a cell may hold. All of these throw std::invalid_argument for anything else; text is taken as it stands.

template <class Number>
requires std::is_arithmetic_v<Number>
void ReadCell(Number& value, std::string_view cell) {
    const auto number = typeParser::Parse<Number>(cell);
    if (!number) throw std::invalid_argument(fmt::format("\"{}\" is no number", cell));
    value = *number;
}
template <class Enumeration>
requires std::is_enum_v<Enumeration>
void ReadCell(Enumeration& value, std::string_view cell) {
    int number = 0;
    ReadCell(number, cell);
    value = Enumeration(number);
}
inline void ReadCell(bool& value, std::string_view cell) { value = cell == "1"; }
inline void ReadCell(std::string& value, std::string_view cell) { value = cell; }
void ReadCell(engine::Vector3& value, std::string_view cell);  // x,y,z

using typeParser::Split;

/// Items with "|" between them. An empty cell is one empty item.
template <class T>
void ReadCell(std::vector<T>& values, std::string_view cell) {
    values.clear();
    for (const std::string_view item : Split(cell, '|')) ReadCell(values.emplace_back(), item);
}

/// The cells of one line.
class Row {
public:
    Row(std::string_view line, std::string_view file, int number);

    std::string_view file;
    int line;  // in the file, from 1

    int Count() const { return int(cells.size()); }
    bool Has(int column) const { return column < Count(); }
    std::string_view operator[](int column) const;

    template <class T>
    T Get(int column) const {
        T value{};
        Read(column, [&](std::string_view cell) { ReadCell(value, cell); });
        return value;
    }
    int Int(int column) const { return Get<int>(column); }
    /// An empty cell gives the default, and one that is no number 0.
    int Tolerant(int column, int otherwise = -1) const { return typeParser::intParse((*this)[column], otherwise); }

    /// The number that the row begins with, read as tolerantly. A mistyped one is told in the log; a header isn't one.
    int Id() const;

    template <class Reader>
    void Read(int column, const Reader& read) const {
        try {
            read((*this)[column]);
        } catch (const std::invalid_argument& error) {
            throw BadCell(column, error.what());
        }
    }

private:
    std::vector<std::string_view> cells;
};

/// The column that replaces another when the game runs in English.
struct English {
    int column;
};
bool IsEnglish();

/// Instead of the column's number: the one that the row begins with, as `Row::Id` reads it.
constexpr struct RowId {
} rowId;

/// An empty cell gives -1, and one that is no number 0.
inline int Tolerant(std::string_view cell) { return typeParser::intParse(cell, -1); }

template <class Record>
class Column {
public:
    using Reader = std::function<void(Record&, std::string_view cell)>;

    template <class Owner, class T>
    Column(int index, T Owner::*field)
        : Column(index, field, [](std::string_view cell) {
              T value{};
              ReadCell(value, cell);
              return value;
          }) {}
    template <class Owner, class T, class Read>
    requires std::is_invocable_r_v<T, Read, std::string_view> Column(int index, T Owner::*field, Read read)
        : index(index), reader([field, read](Record& record, std::string_view cell) { record.*field = read(cell); }) {}
    template <class Owner, class T>
    Column(RowId, T Owner::*field) : Column(0, field, Tolerant) {
        isId = true;
    }
    template <class Owner, class T>
    Column(int index, T Owner::*field, English english) : Column(index, field) {
        this->english = english.column;
    }
    template <class Owner, class T, class Read>
    Column(int index, T Owner::*field, Read read, English english) : Column(index, field, read) {
        this->english = english.column;
    }
    Column(int index, Reader reader) : index(index), reader(std::move(reader)) {}

    void Read(Record& record, const Row& row) const {
        if (isId) row.Id();
        row.Read(index, [&](std::string_view cell) { reader(record, cell); });
        if (english >= 0 && IsEnglish()) row.Read(english, [&](std::string_view cell) { reader(record, cell); });
    }

private:
    int index, english = -1;
    bool isId = false;
    Reader reader;
};

// Other ways to read a cell.

template <class Enumeration>
Enumeration TolerantAs(std::string_view cell) {
    return Enumeration(Tolerant(cell));
}
bool IsOne(std::string_view cell);                  // a number that is 1
bool IsNot0(std::string_view cell);                 // a number that isn't 0
bool IsTrimmedOne(std::string_view cell);           // "1", with space around it allowed
std::string Lines(std::string_view cell);           // "#n" ends a line
std::string Unquoted(std::string_view cell);        // without any quotation mark
std::string Localised(std::string_view cell);       // the text of that key
engine::Vector3 InBrackets(std::string_view cell);  // (x,y,z)

/// One cell that fills several fields, with "," between the parts.
template <class Record, class... T>
typename Column<Record>::Reader Parts(T Record::*... fields) {
    return [=](Record& record, std::string_view cell) {
        const auto parts = Split(cell, ',');
        if (parts.size() < sizeof...(T)) throw std::invalid_argument(fmt::format("\"{}\" lacks a part", cell));
        std::size_t next = 0;
        (ReadCell(record.*fields, parts[next++]), ...);
    };
}
void ReportParts(std::size_t count, std::string_view item);  // that it hasn't three or four, as it should
/// The same for several lists: items with "|" between them, each with one part for each list.
template <class Record, class... T>
typename Column<Record>::Reader PartLists(std::vector<T> Record::*... fields) {
    return [=](Record& record, std::string_view cell) {
        ((record.*fields).clear(), ...);
        for (const std::string_view item : Split(cell, '|')) {
            const auto parts = Split(item, ',');
            if (parts.size() != sizeof...(T)) ReportParts(sizeof...(T), item);
            if (parts.size() < sizeof...(T)) throw std::invalid_argument(fmt::format("\"{}\" lacks a part", item));
            std::size_t next = 0;
            (ReadCell((record.*fields).emplace_back(), parts[next++]), ...);
        }
    };
}

/// Which text is read for a table: the one of its name, NAME_En in English, NAMEBT in edition 201, or always the copy
/// that came with the game, whatever was downloaded.
enum class Variant { None, Language, Edition, Packed };

struct TableFile {
    TableFile(std::string names, Variant variant = Variant::None, bool hasHeader = true)
        : names(std::move(names)), variant(variant), hasHeader(hasHeader) {}
    TableFile(const char* names) : TableFile(std::string(names)) {}

    std::string names;  // "A|B": one after the other
    Variant variant;
    bool hasHeader;
};

/// What becomes of a row whose key was there before; the first one always stays.
enum class Repeated { Ends, IsLogged, IsDropped };

template <class Record>
struct TableFormat {
    TableFile file;
    std::vector<Column<Record>> columns;
    Repeated repeated = Repeated::Ends;
    bool (*isLeftOut)(const Row&) = nullptr;  // such as a remark: its other cells may hold anything, or be missing
};

/// The edition of the game that has tables of its own.
bool IsEdition201();

/// Goes through the rows and contains what goes wrong in them. The function returns false to end a file. False when a
/// fault ended it all.
bool ReadRows(const TableFile& file, const std::function<bool(const Row&)>& read);
void Report(Repeated repeated, const Row& row);  // that its key was there before
/// A cell that holds none of these words is told in the log, and costs only itself.
void CheckWord(const Row& row, int column, std::initializer_list<std::string_view> words);

template <class Record>
Record Parse(const TableFormat<Record>& format, const Row& row) {
    Record record;
    for (const Column<Record>& column : format.columns) column.Read(record, row);
    return record;
}

/// Hands every record to `store`, which may take its row as well. It returns false, or nothing, when the key is taken.
template <class Record, class Store>
bool Read(const TableFormat<Record>& format, const Store& store) {
    return ReadRows(format.file, [&](const Row& row) {
        if (format.isLeftOut && format.isLeftOut(row)) return true;
        Record record = Parse(format, row);
        const auto take = [&] {
            if constexpr (std::is_invocable_v<Store, Record&, const Row&>) {
                return store(record, row);
            } else {
                return store(record);
            }
        };
        if constexpr (std::is_void_v<decltype(take())>) {
            take();
        } else if (!take()) {
            Report(format.repeated, row);
        }
        return true;
    });
}

/// Into a registry of rows by that key.
template <class Rows, class Record, class Owner, class Key>
bool ReadInto(Rows& rows, const TableFormat<Record>& format, Key Owner::*key) {
    return Read(format, [&](Record& record) {
        const auto id = record.*key;
        return rows.Add(id, std::move(record));
    });
}
