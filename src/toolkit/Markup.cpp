#include "toolkit/Markup.h"

#include "engine/Font.h"
#include "engine/Node.h"

namespace {

/// A letter of Chinese stands for itself: a line may end after each.
bool IsWordBreak(char32_t letter) { return letter == ' ' || letter >= 0x2E80; }

/// A text may be nothing but opening brackets: each looks no further than this for its end.
constexpr std::size_t longestMark = 300;

class Writer {
public:
    Writer(int size, float width) : size(size), width(width) { lines.emplace_back(); }

    void Write(std::string_view text) {
        while (!text.empty()) {
            if (text.front() == '[' && TakeMark(text)) continue;
            if (width <= 0 && AddPlain(text)) continue;
            const std::string_view before = text;
            const char32_t letter = engine::TakeLetter(text);
            if (letter == '\n') {
                EndLine();
            } else if (letter != '\r') {
                Add(before.substr(0, before.size() - text.size()), letter);
            }
        }
    }

    std::vector<TextLine> Finish() {
        for (TextLine& line : lines) {
            for (TextRun& run : line.runs) {
                run.x = line.width;
                line.width += run.width;
            }
        }
        return std::move(lines);
    }

private:
    /// Takes a mark from the front of the text; false when there is none.
    bool TakeMark(std::string_view& text) {
        const std::size_t end = text.substr(0, longestMark).find(']');
        if (end == text.npos) return false;
        const std::string_view mark = text.substr(1, end - 1);
        const struct {
            std::string_view name;
            bool& state;
            bool value;
        } switches[] = {{"u", run.isUnderlined, true}, {"/u", run.isUnderlined, false}, {"i", run.isItalic, true},
                        {"/i", run.isItalic, false},   {"sup", run.isRaised, true},     {"/sup", run.isRaised, false}};
        bool isMark = false;
        for (const auto& [name, state, value] : switches) {
            if (mark != name) continue;
            state = value;
            isMark = true;
        }
        engine::Color color;
        if (mark == "-") {
            if (!colors.empty()) colors.pop_back();
            isMark = true;
        } else if (mark.starts_with("url=")) {
            run.link = mark.substr(4);
            isMark = true;
        } else if (mark == "/url") {
            run.link.clear();
            isMark = true;
        } else if (mark.size() == 6 && engine::ReadColor(color, mark)) {
            colors.push_back(color);
            isMark = true;
        }
        if (!isMark) return false;
        text.remove_prefix(end + 1);
        isNewRun = true;
        return true;
    }

    /// All letters up to the next mark or line at once, since no line can be full; false when there are none.
    bool AddPlain(std::string_view& text) {
        const auto isPlain = [](char letter) { return letter != '[' && letter != '\n' && letter != '\r'; };
        std::string_view plain(text.begin(), std::ranges::find_if_not(text, isPlain));
        if (plain.empty()) return false;
        text.remove_prefix(plain.size());
        TextRun& last = LastRun();
        last.text += plain;
        while (!plain.empty()) last.width += engine::GlyphOf(engine::TakeLetter(plain), last.size).advance;
        return true;
    }

    /// The one that the next letter belongs to.
    TextRun& LastRun() {
        TextLine& line = lines.back();
        if (std::exchange(isNewRun, false) || line.runs.empty()) {
            run.color = colors.empty() ? std::nullopt : std::optional(colors.back());
            run.size = run.isRaised ? size * 2 / 3 : size;
            run.text.clear();
            run.width = 0;
            line.runs.push_back(run);
        }
        return line.runs.back();
    }

    void Add(std::string_view bytes, char32_t letter) {
        TextRun& last = LastRun();
        const TextLine& line = lines.back();
        const float advance = engine::GlyphOf(letter, last.size).advance;
        last.text += bytes;
        last.width += advance;
        if (width <= 0) return;
        used += advance;
        if (IsWordBreak(letter)) {
            breakRun = line.runs.size() - 1;
            breakAt = last.text.size();
            canBreak = true;
        }
        if (used > width && letter != ' ') Wrap();
    }

    /// Takes what stands behind the last word's end into a new line; one endless word is cut where it is.
    void Wrap() {
        TextLine& line = lines.back();
        const bool isCut = !canBreak || (breakRun + 1 == line.runs.size() && breakAt == line.runs.back().text.size());
        if (isCut) {
            TextRun& last = line.runs.back();
            std::size_t start = last.text.size() - 1;
            while (start > 0 && (last.text[start] & 0xC0) == 0x80) --start;
            if (start == 0 && line.runs.size() == 1) return;  // not even one letter has room
            TextRun rest = last;
            rest.text = last.text.substr(start);
            last.text.resize(start);
            Measure(last);
            NextLine({std::move(rest)});
            return;
        }
        std::vector<TextRun> rest(line.runs.begin() + std::ptrdiff_t(breakRun), line.runs.end());
        rest.front().text = line.runs[breakRun].text.substr(breakAt);
        line.runs.resize(breakRun + 1);
        line.runs.back().text.resize(breakAt);
        Measure(line.runs.back());
        if (rest.front().text.empty()) rest.erase(rest.begin());
        NextLine(std::move(rest));
    }

    static void Measure(TextRun& run) { run.width = engine::MeasureText(run.text, run.size).x; }

    void NextLine(std::vector<TextRun> runs) {
        used = 0;
        for (TextRun& taken : runs) {
            Measure(taken);
            used += taken.width;
        }
        lines.push_back({std::move(runs), 0});
        canBreak = false;
    }
    void EndLine() {
        NextLine({});
        isNewRun = true;
    }

    const int size;
    const float width;
    std::vector<engine::Color> colors;
    std::vector<TextLine> lines;
    TextRun run;  // as the next letters are written
    bool isNewRun = true;
    float used = 0;
    std::size_t breakRun = 0, breakAt = 0;
    bool canBreak = false;
};

}  // namespace

std::vector<TextLine> LayOut(std::string_view text, int size, float width) {
    Writer writer(size, width);
    writer.Write(text);
    return writer.Finish();
}

std::string WithoutMarks(std::string_view text) {
    std::string plain;
    for (const TextLine& line : LayOut(text, 10)) {
        if (!plain.empty()) plain += '\n';
        for (const TextRun& run : line.runs) plain += run.text;
    }
    return plain;
}
