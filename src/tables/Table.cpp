/*
 * Turns the text of a table into rows of cells and hands them one by one to a callback, keeping
 * faults within the table. ReadRows picks the text by variant, cuts it into lines and builds a Row
 * from each, which SplitCsvLine divides into cells. A cell that can't be converted comes back to
 * ReadRows as an exception, which it logs with its place before giving up. The cell readers here
 * can be plugged into the columns of a table format. A Row only holds views into the text, so
 * whatever must outlast the callback has to be copied.
 */
#include "tables/Table.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "core/GameConfig.h"
#include "data/Texts.h"
#include "engine/Log.h"
#include "tables/TableTexts.h"

namespace {

constexpr int edition201 = 201;

/// Where the cell that begins at the front of the line ends. A quoted one keeps its commas; a quotation mark inside it
/// is written twice, and stays so. Without a closing one, the cell ends at the last mark that can close it.
std::size_t EndOfQuoted(std::string_view line) {
    // A mark at 1 never counts as the end, since the cell would be empty: for "",5 the result is
    // npos, and SplitCsvLine takes the two marks as an ordinary cell.
    std::size_t end = std::string_view::npos;
    for (std::size_t at = 1; at < line.size(); ++at) {
        if (line[at] != '"') continue;
        // In "a""b",c the pair at 2 and 3 is stepped over and the mark at 5 is returned, so the
        // cell is a""b. The first of the pair is remembered in case no single mark follows.
        if (at + 1 < line.size() && line[at + 1] == '"') {
            if (at > 1) end = at;
            ++at;
        } else {
            return at > 1 ? at : end;
        }
    }
    return end;
}

std::vector<std::string_view> SplitCsvLine(std::string_view line) {
    std::vector<std::string_view> cells;
    while (!line.empty()) {
        std::size_t end;
        if (const std::size_t quote = line[0] == '"' ? EndOfQuoted(line) : line.npos; quote != line.npos) {
            cells.push_back(line.substr(1, quote - 1));
            end = quote + 1;
        } else {
            end = std::min(line.find(','), line.size());
            cells.push_back(line.substr(0, end));
        }
        line.remove_prefix(end);
        // A comma ends a cell but doesn't begin one: a,,b gives three cells, a, only one. Column 1
        // is then missing, and Row::operator[] throws for it.
        if (line.starts_with(',')) line.remove_prefix(1);
    }
    return cells;
}

std::string FileOf(std::string_view table, Variant variant) {
    std::string file(table);
    if (variant == Variant::Language && IsEnglish()) file += "_En";
    if (variant == Variant::Edition && IsEdition201()) file += "BT";
    return file;
}

}  // namespace

// Parts after the third are ignored.
void ReadCell(engine::Vector3& value, std::string_view cell) {
    const auto parts = Split(cell, ',');
    if (parts.size() < 3) throw std::invalid_argument(fmt::format("\"{}\" is no place", cell));
    ReadCell(value.x, parts[0]);
    ReadCell(value.y, parts[1]);
    ReadCell(value.z, parts[2]);
}

// Unlike IsTrimmedOne, this throws for a cell that is no number, which ends the table.
bool IsOne(std::string_view cell) {
    int number = 0;
    ReadCell(number, cell);
    return number == 1;
}
bool IsNot0(std::string_view cell) {
    int number = 0;
    ReadCell(number, cell);
    return number != 0;
}
bool IsTrimmedOne(std::string_view cell) { return typeParser::Trim(cell) == "1"; }

std::string Lines(std::string_view cell) { return TemplateLocalText::WithLines(cell, "#n"); }
std::string Unquoted(std::string_view cell) {
    std::string text(cell);
    std::erase(text, '"');
    return text;
}
std::string Localised(std::string_view cell) { return TemplateLocalText::GetText(std::string(cell)); }

engine::Vector3 InBrackets(std::string_view cell) {
    if (!cell.starts_with('(') || !cell.ends_with(')'))
        throw std::invalid_argument(fmt::format("\"{}\" has no brackets", cell));
    engine::Vector3 value;
    ReadCell(value, cell.substr(1, cell.size() - 2));
    return value;
}

// PartLists calls this for surplus parts too, and then ignores them; only a shortage makes it
// throw. Counts other than 3 and 4 pass without a message.
void ReportParts(std::size_t count, std::string_view item) {
    if (count == 3) engine::log::Error("怪物配置表，主角被击反应配置有误: {}", item);
    if (count == 4) engine::log::Error("怪物配置表，怪物攻击形状范围配置有误: {}", item);
}

bool IsEnglish() { return GameConfig::GetLanguage() == 0; }
bool IsEdition201() { return GameConfig::GetGameId() == edition201; }

Row::Row(std::string_view line, std::string_view file, int number)
    : file(file), line(number), cells(SplitCsvLine(line)) {}

std::string_view Row::operator[](int column) const {
    if (!Has(column)) throw BadCell(column, "the row ends before this column");
    return cells[std::size_t(column)];
}

int Row::Id() const {
    const std::string_view cell = (*this)[0];
    const bool isHeader = line == 1;
    if (!isHeader && !cell.empty() && !typeParser::Parse<int>(cell)) {
        engine::log::Error("{}:{}:1: \"{}\" is no number", file, line, cell);
    }
    return Tolerant(0);
}

bool ReadRows(const TableFile& source, const std::function<bool(const Row&)>& read) {
    for (const std::string_view table : Split(source.names, '|')) {
        const std::string file = FileOf(table, source.variant);
        const std::optional<std::string> text = source.variant == Variant::Packed
                                                    ? DataManager::GetPackedTable(file)
                                                    : DataManager::GetTableFileContent(file);
        // A table without a text is passed over and doesn't make the result false.
        if (!text) continue;
        int number = 0, rows = 0;
        bool isHeader = source.hasHeader;
        for (std::string_view rest = *text; !rest.empty();) {
            const std::size_t end = std::min(rest.find_first_of("\r\n"), rest.size());
            const std::string_view line = rest.substr(0, end);
            rest.remove_prefix(std::min(end + (rest.substr(end).starts_with("\r\n") ? 2 : 1), rest.size()));
            ++number;
            if (line.empty() || std::exchange(isHeader, false)) continue;
            const Row row(line, file, number);
            try {
                // Ends only this file; the next of the names is still read.
                if (!read(row)) break;
                ++rows;
            } catch (const BadCell& error) {
                engine::log::Error("{}:{}:{}: {}; the rest of the table isn't read", file, number, error.column + 1,
                                   error.what());
                // A fault, unlike a false from the callback, also gives up the files that follow
                // in the names. BadCell must be caught before its base std::exception, or the log
                // would lose the column.
                return false;
            } catch (const std::exception& error) {
                engine::log::Error("{}:{}: {}; the rest of the table isn't read", file, number, error.what());
                return false;
            }
        }
        engine::log::Debug("{}: {} rows", file, rows);
    }
    return true;
}

// Has to run inside a callback of ReadRows, which catches what is thrown for Ends.
void Report(Repeated repeated, const Row& row) {
    if (repeated == Repeated::Ends) throw BadCell(0, fmt::format("{} is there already", row[0]));
    if (repeated == Repeated::IsLogged) engine::log::Error("{}:{}:1: {} is there already", row.file, row.line, row[0]);
}

// A row too short to have the column still throws, and so ends the table.
void CheckWord(const Row& row, int column, std::initializer_list<std::string_view> words) {
    if (std::ranges::find(words, row[column]) != words.end()) return;
    engine::log::Error("{}:{}:{}: \"{}\" is none of {}", row.file, row.line, column + 1, row[column],
                       fmt::join(words, ", "));
}
