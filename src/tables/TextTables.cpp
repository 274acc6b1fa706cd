/*
 * Loads the tables that consist mostly of texts: local texts, loading tips, edition parameters,
 * names, questions, help, updates and guides. The formats at the top map columns to fields, and
 * each load function passes its format to Read or ReadInto, which store the records in the given
 * DataSet. Rows with a varying number of cells get their tail read by hand in the store callback.
 * LoadLocalText and LoadRandName do without a format. Help pages and guides look up local texts
 * while they load, so loadSteps puts LoadLocalText first.
 */
#include "core/GameConfig.h"
#include "data/Texts.h"
#include "engine/Log.h"
#include "tables/Steps.h"
#include "tables/Table.h"
#include "tables/TableTexts.h"

namespace {

/// Vouchers for prestige don't exist there, nor do their guide and their help page.
bool IsLeftOut(const Row& row) { return row.Int(0) == 26 && IsEdition201(); }

// In English, column 1 is read first and column 2 then overwrites it, so both must be present and
// readable.
const TableFormat<strloadingtips> loadingTips{"LoadingTips",
                                              {{0, &strloadingtips::Id}, {1, &strloadingtips::sText, English{2}}}};

// Packed makes ReadRows take the copy that came with the game, even after a download.
const TableFormat<GameParam> gamesParams{{"GamesParams", Variant::Packed},
                                         {{0, &GameParam::id},
                                          {1, &GameParam::name, English{2}},
                                          {3, &GameParam::appId},
                                          {4, &GameParam::appKey},
                                          {5, &GameParam::appVersion},
                                          {6, &GameParam::notifyUrl},
                                          {7, &GameParam::bgLoading},
                                          {8, &GameParam::bgLogin},
                                          {9, &GameParam::tdAppId},
                                          {10, &GameParam::fbAppId},
                                          {11, &GameParam::loadCircle, IsTrimmedOne}}};

// The language is chosen by file here, so the columns are the same for both.
const TableFormat<struct_questions> questions{{"QuestionDecide", Variant::Language},
                                              {{0, &struct_questions::id}, {2, &struct_questions::content}}};

// The description column holds a key, which Localised turns into its text. The cells from 12 on
// are rewards, which LoadHelp reads.
const TableFormat<HelpData> help{"HelpConfig",
                                 {{0, &HelpData::id},
                                  {1, &HelpData::name, English{2}},
                                  {3, &HelpData::level},
                                  {4, &HelpData::icon},
                                  {5, &HelpData::type},
                                  {6, &HelpData::typeName, English{7}},
                                  {10, &HelpData::desc, Localised},
                                  {11, &HelpData::linkUI}},
                                 Repeated::Ends,
                                 IsLeftOut};

// The cell holds a backslash and an n as two characters, not a real line break.
std::string EscapedLines(std::string_view cell) { return TemplateLocalText::WithLines(cell, "\\n"); }

const TableFormat<UpdateData> updates{
    "UpdateContent",
    {{0, &UpdateData::id}, {1, &UpdateData::name}, {2, &UpdateData::title}, {3, &UpdateData::content, EscapedLines}}};

// Only the fixed cells are listed; LoadNewGuide reads the number of steps from column 4 and the
// steps after it.
const TableFormat<NewGuideData> guides{
    "TeachingConfig",
    {{0, &NewGuideData::Id}, {1, &NewGuideData::TrigerId}, {2, &NewGuideData::isOpen}, {3, &NewGuideData::isTween}},
    Repeated::Ends,
    IsLeftOut};

/// One guide greets the player in the name of the edition.
std::string GuideText(const std::string& key) {
    // Without a record for this game id the pointer is null, and the text is taken unformatted.
    const GameParam* const edition = TemplateGamesParams::Instance().GetGameParam(GameConfig::GetGameId());
    return key == "teaching_id1_desc" && edition ? TemplateLocalText::Format(key, edition->name)
                                                 : TemplateLocalText::GetText(key);
}

}  // namespace

void LoadLocalText(DataSet& data) {
    const std::string file = IsEnglish() ? "LocalText_En" : "LocalText";
    // A missing file counts as empty, so no texts are added and the load goes on.
    const std::string content = DataManager::GetPackedTable(file).value_or("");
    auto& texts = data.Of<TemplateLocalText>().dicTexts;
    // Keys and values in turn, after a header of two words.
    std::vector<std::string_view> words;
    // Separators in a row count as one, because empty pieces are dropped. Neither a key nor a
    // value may therefore be empty or contain a tab or "=", or all later pairs would shift by a
    // word.
    for (std::string_view rest = content; !rest.empty();) {
        const std::size_t end = std::min(rest.find_first_of("\r\n\t="), rest.size());
        if (end > 0) words.push_back(rest.substr(0, end));
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    // For "id\ttext\r\nhello=Hi" the words are id, text, hello and Hi; counting from 2 pairs hello
    // with Hi. A last key without a value is left out.
    for (std::size_t key = 2; key + 1 < words.size(); key += 2) {
        const std::string value = TemplateLocalText::WithLines(EscapedLines(words[key + 1]), "#n");
        // The first value of a key stays, and a repeated one costs only itself, not the rest of
        // the file.
        if (!texts.try_emplace(std::string(words[key]), value).second) {
            engine::log::Error("{}: {} is there already", file, words[key]);
        }
    }
    engine::log::Debug("{}: {} texts", file, texts.size());
}

void LoadLoadingtips(DataSet& data) {
    // The callback returns nothing, so Read doesn't check for repeated ids: each tip is added in
    // the order of the file.
    Read(loadingTips, [&](strloadingtips& tip) { data.Of<TemplateLoadingtips>().TipsLoading.push_back(tip); });
}

void LoadGamesParams(DataSet& data) { ReadInto(data.Of<TemplateGamesParams>(), gamesParams, &GameParam::id); }

void LoadRandName(DataSet& data) {
    ReadRows({"NameConfig", Variant::Language}, [&](const Row& row) {
        // The strings are copies, as the cells point into a text that is gone once ReadRows
        // returns.
        data.Of<TemplateRandName>().firstNames.emplace_back(row[1]);
        data.Of<TemplateRandName>().lastNames.emplace_back(row[3]);
        return true;
    });
}

void LoadQuestions(DataSet& data) { ReadInto(data.Of<TemplateQuestions>(), questions, &struct_questions::id); }

void LoadHelp(DataSet& data) {
    Read(help, [&](HelpData& page, const Row& row) {
        // Rewards are pairs of a text key and a number. A row of 16 cells has two, at 12 and 14;
        // with 17 cells the last one lacks its partner and is ignored. A second cell that is no
        // number ends the table.
        for (int column = 12; row.Has(column + 1); column += 2) {
            page.rewards.push_back({Localised(row[column]), row.Int(column + 1)});
        }
        return data.Of<TemplateHelp>().Add(page.id, page);
    });
}

void LoadUpdate(DataSet& data) { ReadInto(data.Of<TemplateUpdate>(), updates, &UpdateData::id); }

void LoadNewGuide(DataSet& data) {
    Read(guides, [&](NewGuideData& guide, const Row& row) {
        for (int step = 0, count = row.Int(4); step < count; ++step) {
            // Each step takes eight cells from column 5 on: the third begins at 5 + 8 * 2 = 21 and
            // ends at 28. If the row is shorter than its count demands, reading the missing cell
            // throws, and the guide isn't stored.
            const int first = 5 + 8 * step;
            const auto text = [&](int column) { return std::string(row[first + column]); };
            guide.cells.push_back(
                {row.Int(first), text(1), text(2), text(3), text(4), text(5), GuideText(text(6)), text(7)});
        }
        data.Of<TemplateNewGuide>().NewGuides.push_back(std::move(guide));
    });
}
