#include "rules/Names.h"

#include <set>

#include "core/GameConfig.h"
#include "core/Unicode.h"
#include "core/typeParser.h"
#include "engine/Content.h"
#include "rules/People.h"

namespace {

constexpr std::size_t longestName = 24;
constexpr std::u32string_view betweenLetters = U" -_.'·";

/// English, with the marks of its neighbours, or Chinese. No other script has letters that look like these.
bool IsReadable(char32_t letter) {
    constexpr std::pair<char32_t, char32_t> letters[] = {{U'0', U'9'},     {U'A', U'Z'},    {U'a', U'z'},
                                                         {U'À', U'Ö'},     {U'Ø', U'ö'},    {U'ø', U'ÿ'},
                                                         {0x3400, 0x4DBF}, {0x4E00, 0x9FFF}};
    return betweenLetters.find(letter) != betweenLetters.npos ||
           std::ranges::any_of(letters, [&](auto range) { return letter >= range.first && letter <= range.second; });
}

/// Of all who have no player behind them, in every language: his friends may play in another one than he does.
const std::set<std::u32string>& LooksOfTownspeople() {
    static const std::set<std::u32string> looks = [] {
        std::set<std::u32string> all;
        for (const char* const file : {"Configs/LocalText", "Configs/LocalText_En"}) {
            const std::string texts = engine::ContentText(file).value_or("");
            for (const std::string_view line : typeParser::Split(texts, '\n')) {
                constexpr std::string_view person = "npc_";  // npc_106=Champion Hild
                const auto parts = typeParser::Split(line, '=');
                if (parts.size() < 2 || !line.starts_with(person)) continue;
                if (typeParser::Parse<int>(parts[0].substr(person.size()))) all.insert(Names::LookOf(parts[1]));
            }
        }
        return all;
    }();
    return looks;
}

/// It holds a title of the game's own people, or what chat masks.
bool IsForbidden(const std::u32string& look) {
    const std::string words = GameConfig::Get("reserved") + "," + GameConfig::Get("masked");
    return std::ranges::any_of(typeParser::Split(words, ','), [&](std::string_view word) {
        const std::u32string forbidden = Names::LookOf(word);
        return !forbidden.empty() && look.find(forbidden) != look.npos;
    });
}

}  // namespace

std::u32string Names::LookOf(std::string_view name) {
    constexpr std::string_view withoutMarks = "aaaaaaaceeeeiiiidnooooo ouuuuyps";  // from À to ß, and from à to ÿ
    std::u32string look;
    for (char32_t letter : ToUnicode(name)) {
        if (betweenLetters.find(letter) != betweenLetters.npos) continue;
        if (letter >= U'À' && letter <= U'ÿ') letter = char32_t(withoutMarks[(letter - U'À') % withoutMarks.size()]);
        if (letter >= U'A' && letter <= U'Z') letter += U'a' - U'A';
        look += letter == U'0' ? U'o' : letter == U'1' || letter == U'i' ? U'l' : letter;
    }
    return look;
}

GCCreateAvatarResultData::EGCCreateAvatarResult Names::Test(const std::string& name) {
    using enum GCCreateAvatarResultData::EGCCreateAvatarResult;
    const std::u32string letters = ToUnicode(name), look = LookOf(name);
    const bool isReadable = std::ranges::all_of(letters, IsReadable) && typeParser::Trim(name) == name;
    if (!isReadable || look.empty() || letters.size() > longestName || IsForbidden(look)) return InvalidNickName;
    if (LooksOfTownspeople().contains(look)) return SameNickName;
    const auto isTaken = [&](const People::Person& other) { return LookOf(other->AvatarName()) == look; };
    return std::ranges::any_of(People::All(), isTaken) ? SameNickName : CreateSucc;
}
