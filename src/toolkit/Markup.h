// Texts with marks in them: [rrggbb] begins a colour and [-] ends the latest; [u] underlines, [i] leans, [sup] raises,
// up to [/u], [/i] and [/sup]; [url=TEXT] makes a link, up to [/url].
//
// Marks needn't be balanced, and players write them, too: whatever is none is plain text. They go on over the ends of
// lines, but not of paragraphs. What a stranger has written goes through PlainText before it gets among marks.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"

struct TextRun {
    std::string text;
    std::optional<engine::Color> color;  // none: the label's own
    int size = 0;
    bool isUnderlined = false, isItalic = false, isRaised = false;
    std::string link;
    float x = 0, width = 0;  // in its line
};

struct TextLine {
    std::vector<TextRun> runs;
    float width = 0;
};

/// Between texts that have nothing to do with each other: ends the line and whatever its marks began.
constexpr char paragraphEnd = '\f';

/// Lays the text out: lines end at line feeds and, with a width, where the next word has no room.
std::vector<TextLine> LayOut(std::string_view text, int size, float width = 0);
/// One line as it stands, without a look for marks.
std::vector<TextLine> LayOutPlain(std::string_view text, int size);
/// Ends a line that is longer than that in "…".
void Shorten(TextLine& line, float width);

/// The text as it stands, in one line, wherever it is put: within marks, too, such as a name in a link. What is longer
/// than that many letters is cut.
std::string PlainText(std::string_view text, std::size_t letters = 200);
/// Of a player, who may have called himself anything.
inline std::string PlainName(std::string_view name) { return PlainText(name, 24); }

/// The text without its marks.
std::string WithoutMarks(std::string_view text);
