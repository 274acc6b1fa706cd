/*
 * Looks up texts by key and fills them in, draws random tips and names, and picks help pages and
 * guides out of their tables. The static text functions go through the one registered table, while
 * the others read the rows of the object they are called on. Help pages and guides come back as
 * pointers, so what is found should not be kept while its table is being filled.
 */
#include "data/Texts.h"

#include <algorithm>

#include "core/ApiRandom.h"

std::string TemplateLocalText::GetText(const std::string& id) { return ValueIn(Instance().dicTexts, id, id); }

std::string TemplateLocalText::NeedsLevel(int level) {
    // Without a place for the number the text comes back unchanged, and that is the sign to append
    // it: "Level " becomes "Level 14".
    const std::string text = GetText("needlevel"), filled = FormatText(text, {std::to_string(level)});
    return filled == text ? text + std::to_string(level) : filled;
}

std::string TemplateLocalText::WithLines(std::string_view text, std::string_view mark) {
    std::string lines;
    // The mark must not be empty, as it would be found at 0 each time and the loop would not end.
    // With "#", "a#b" gives "a" and a line feed here, and the rest, "b", follows below.
    for (std::size_t end; (end = text.find(mark)) != text.npos; text.remove_prefix(end + mark.size())) {
        lines.append(text.substr(0, end)) += '\n';
    }
    return lines.append(text);
}

std::string TemplateLoadingtips::GetRandomText() const { return ApiRandom::AnyOf(TipsLoading).sText; }

std::string TemplateRandName::RandName() const {
    if (firstNames.empty() || lastNames.empty()) return {};
    // A statement of its own fixes the order of the two draws, which the operands of + would leave
    // open.
    const std::string first = ApiRandom::AnyOf(firstNames);
    return first + " " + ApiRandom::AnyOf(lastNames);
}

std::vector<const HelpData*> TemplateHelp::GetHelpDatas(int type) const {
    return FindAll(*this, [&](const HelpData& page) { return page.type == type; });
}

std::vector<std::pair<int, std::string>> TemplateHelp::GetHelpTypes() const {
    std::vector<std::pair<int, std::string>> types;
    for (const HelpData& page : *this) {
        const auto isSame = [&](const auto& type) { return type.first == page.type; };
        // The first page of a type also decides the name of its tab.
        if (std::none_of(types.begin(), types.end(), isSame)) types.emplace_back(page.type, page.typeName);
    }
    return types;
}

const NewGuideData* TemplateNewGuide::GetNewGuideData(int trigger) const {
    for (const NewGuideData& guide : NewGuides) {
        if (guide.TrigerId == trigger) return &guide;
    }
    return nullptr;
}

std::vector<const NewGuideData*> TemplateNewGuide::GetMainUIGuideData() const {
    return FindAll(NewGuides, [](const NewGuideData& guide) { return guide.isOpen == 1; });
}
