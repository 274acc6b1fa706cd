/*
 * Builds the links that players send in chat and reads them back from a line. ToEquipment and
 * ToTeam fill the pieces that ToLine joins; Read undoes this by cutting known marks from both ends
 * until the words remain. A change to the written form must be made on both sides, or Read turns
 * down the game's own lines.
 */
#include "data/ChatLink.h"

#include <fmt/format.h>

#include "core/typeParser.h"
#include "engine/Declaration.h"

namespace {

constexpr std::string_view equipmentLook = "[u]", equipmentEnd = "[-][/u]";

bool IsNumber(std::string_view text) {
    // Up to 19 digits, as many as the largest std::int64_t has; a sign is refused.
    return !text.empty() && text.size() < 20 && text.find_first_not_of("0123456789") == text.npos;
}

bool IsTarget(std::string_view target) {
    const auto parts = typeParser::Split(target, '|');
    if (parts.size() == 3) return parts[0] == "equip" && IsNumber(parts[1]) && IsNumber(parts[2]);
    return parts.size() == 2 && parts[0] == "team" && IsNumber(parts[1]);
}

/// Takes that much from the front of the text; false when something else stands there.
bool Take(std::string_view& text, std::string_view start) {
    if (!text.starts_with(start)) return false;
    text.remove_prefix(start.size());
    return true;
}
bool TakeEnd(std::string_view& text, std::string_view end) {
    if (!text.ends_with(end)) return false;
    text.remove_suffix(end.size());
    return true;
}

}  // namespace

ChatLink ChatLink::ToEquipment(std::int64_t itemID, std::int64_t ownerID, const std::string& color, std::string name) {
    return {fmt::format("equip|{}|{}", itemID, ownerID), std::string(equipmentLook) + color, std::string(equipmentEnd),
            std::move(name)};
}

ChatLink ChatLink::ToTeam(int teamID, std::string words) {
    return {fmt::format("team|{}", teamID), "", "", std::move(words)};
}

std::optional<ChatLink> ChatLink::Read(std::string_view line) {
    if (!Take(line, "[url=") || !TakeEnd(line, "[/url]")) return {};
    // Without a "]" the target is the whole rest, and taking the "]" afterwards fails.
    const std::string_view target = line.substr(0, line.find(']'));
    if (!IsTarget(target) || !Take(line, target) || !Take(line, "]")) return {};
    ChatLink link{std::string(target)};
    if (!link.IsInvitation()) {
        constexpr std::size_t length = std::string_view("[rrggbb]").size();
        if (!Take(line, equipmentLook) || !TakeEnd(line, equipmentEnd)) return {};
        // After the marks are cut from "[u][ff8800]Sword[-][/u]", color is "[ff8800]" and the
        // words are "Sword". ReadColor only tests the six digits; `look` keeps them as written.
        const std::string_view color = line.substr(0, length);
        engine::Color read;
        if (color.size() < length || color.front() != '[' || color.back() != ']' ||
            !engine::ReadColor(read, color.substr(1, 6))) {
            return {};
        }
        line.remove_prefix(length);
        link.look = std::string(equipmentLook) + std::string(color);
        link.end = equipmentEnd;
    }
    link.words = line;
    return link;
}
