#include "data/Texts.h"

#include <algorithm>

#include "core/ApiRandom.h"

namespace {

template <class List>
const typename List::value_type* Draw(const List& list) {
    return list.empty() ? nullptr : &list[std::size_t(ApiRandom::Instance().Next(int(list.size())))];
}

}  // namespace

std::string TemplateLocalText::GetText(const std::string& id) {
    const std::string* const text = FindIn(Instance().dicTexts, id);
    return text ? *text : id;
}

std::string TemplateLocalText::WithLines(std::string_view text, std::string_view mark) {
    std::string lines;
    for (std::size_t end; (end = text.find(mark)) != text.npos; text.remove_prefix(end + mark.size())) {
        lines.append(text.substr(0, end)) += '\n';
    }
    return lines.append(text);
}

std::string TemplateLoadingtips::GetRandomText() const {
    const strloadingtips* const tip = Draw(TipsLoading);
    return tip ? tip->sText : std::string();
}

std::string TemplateRandName::RandName() const {
    const std::string* const first = Draw(firstNames);
    const std::string* const last = Draw(lastNames);
    return first && last ? *first + " " + *last : std::string();
}

std::vector<const HelpData*> TemplateHelp::GetHelpDatas(int type) const {
    std::vector<const HelpData*> pages;
    for (const HelpData& page : *this) {
        if (page.type == type) pages.push_back(&page);
    }
    return pages;
}

std::vector<std::pair<int, std::string>> TemplateHelp::GetHelpTypes() const {
    std::vector<std::pair<int, std::string>> types;
    for (const HelpData& page : *this) {
        const auto isSame = [&](const auto& type) { return type.first == page.type; };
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
    std::vector<const NewGuideData*> guides;
    for (const NewGuideData& guide : NewGuides) {
        if (guide.isOpen == 1) guides.push_back(&guide);
    }
    return guides;
}
