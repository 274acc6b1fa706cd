#include "toolkit/Markup.h"

#include "engine/Font.h"
#include "engine/Node.h"

namespace {

/// A letter of Chinese stands for itself: a line may end after each, but begins with nothing that closes.
bool IsWordBreak(char32_t letter, char32_t next) {
    constexpr std::u32string_view closing = U"，。、；：！？）】》」』”’…%";
    return letter == ' ' || (letter >= 0x2E80 && closing.find(next) == closing.npos);
}

/// A text may be nothing but opening brackets: each looks no further than this for its end.
constexpr std::size_t longestMark = 300;
/// The letter behind it begins and ends nothing.
constexpr char plainLetter = '\x10';
constexpr char markEnds[] = {']', '\n', paragraphEnd, 0};
constexpr char specialLetters[] = {'[', '\r', '\n', paragraphEnd, plainLetter, 0};

std::size_t FindMarkEnd(std::string_view text) {
    text = text.substr(0, longestMark);
    std::size_t end = text.find_first_of(markEnds);
    while (end != text.npos && text[end - 1] == plainLetter) end = text.find_first_of(markEnds, end + 1);
    return end;
}

class Writer {
public:
    Writer(int size, float width) : size(size), width(width) { lines.emplace_back(); }

    void Write(std::string_view text) {
        while (!text.empty()) {
            if (text.front() == '[' && TakeMark(text)) continue;
            if (text.front() == plainLetter) text.remove_prefix(1);
            if (text.empty()) break;
            if (width <= 0 && AddPlain(text)) continue;
            const std::string_view before = text;
            const char32_t letter = engine::TakeLetter(text);
            if (letter == '\n' || letter == paragraphEnd) {
                NextLine({});
                isNewRun = true;
                if (letter == paragraphEnd) run = {}, colors.clear();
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
        const std::size_t end = FindMarkEnd(text);
        if (end == text.npos || text[end] != ']') return false;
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
            std::erase(run.link, plainLetter);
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
        std::string_view plain = text.substr(0, text.find_first_of(specialLetters));
        if (plain.empty()) return false;
        text.remove_prefix(plain.size());
        TextRun& last = LastRun();
        last.text += plain;
        while (!plain.empty()) last.width += engine::Advance(engine::TakeLetter(plain), last.size);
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
        const TextLine& line = lines.back();
        if (IsWordBreak(std::exchange(before, letter), letter) && !line.runs.empty()) {
            breakRun = line.runs.size() - 1;
            breakAt = line.runs.back().text.size();
            canBreak = true;
        }
        TextRun& last = LastRun();
        const float advance = engine::Advance(letter, last.size);
        last.text += bytes;
        last.width += advance;
        if (width <= 0) return;
        used += advance;
        if (used > width && letter != ' ') Wrap(bytes.size());
    }

    /// Takes what stands behind the last word's end into a new line; one endless word is cut before its last letter,
    /// which takes that many bytes.
    void Wrap(std::size_t lastLetter) {
        TextLine& line = lines.back();
        if (!canBreak) {
            TextRun& last = line.runs.back();
            const std::size_t start = last.text.size() - lastLetter;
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

    const int size;
    const float width;
    std::vector<engine::Color> colors;
    std::vector<TextLine> lines;
    TextRun run;  // as the next letters are written
    bool isNewRun = true;
    float used = 0;
    std::size_t breakRun = 0, breakAt = 0;
    bool canBreak = false;
    char32_t before = 0;  // the last letter
};

}  // namespace

std::vector<TextLine> LayOut(std::string_view text, int size, float width) {
    Writer writer(size, width);
    writer.Write(text);
    return writer.Finish();
}

std::vector<TextLine> LayOutPlain(std::string_view text, int size) {
    const float width = engine::MeasureText(text, size).x;
    TextRun run{std::string(text)};
    run.size = size;
    run.width = width;
    return {{{std::move(run)}, width}};
}

void Shorten(TextLine& line, float width) {
    if (line.width <= width) return;
    constexpr std::string_view end = "…";
    while (!line.runs.empty()) {
        TextRun& last = line.runs.back();
        const float endWidth = engine::MeasureText(end, last.size).x;
        std::string_view rest = last.text;
        float used = 0;
        std::size_t kept = 0;
        while (!rest.empty()) {
            used += engine::Advance(engine::TakeLetter(rest), last.size);
            if (last.x + used + endWidth > width) break;
            kept = last.text.size() - rest.size();
        }
        if (kept > 0 || line.runs.size() == 1) {
            last.text.resize(kept);
            last.text += end;
            last.width = engine::MeasureText(last.text, last.size).x;
            line.width = last.x + last.width;
            return;
        }
        line.runs.pop_back();
    }
}

std::string PlainText(std::string_view text, std::size_t letters) {
    std::string plain;
    for (; !text.empty() && letters > 0; --letters) {
        const std::string_view before = text;
        const char32_t letter = engine::TakeLetter(text);
        if (letter == '[' || letter == ']') plain += plainLetter;
        if (letter < ' ') {
            plain += ' ';
        } else if (letter == U'\uFFFD') {
            plain += "\uFFFD";
        } else {
            plain += before.substr(0, before.size() - text.size());
        }
    }
    return plain;
}

std::string WithoutMarks(std::string_view text) {
    std::string plain;
    for (const TextLine& line : LayOut(text, 10)) {
        if (!plain.empty()) plain += '\n';
        for (const TextRun& run : line.runs) plain += run.text;
    }
    return plain;
}
