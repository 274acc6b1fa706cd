// What players show each other in chat: a piece of equipment, or an invitation to a team. The whole line is a link
// then; everything else that players write is plain text.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct ChatLink {
    std::string target;     // "equip|ITEM|OWNER" or "team|TEAM"
    std::string look, end;  // marks around the words
    std::string words;

    static ChatLink ToEquipment(std::int64_t itemID, std::int64_t ownerID, const std::string& color, std::string name);
    static ChatLink ToTeam(int teamID, std::string words);
    /// Nothing when the line isn't exactly what the game itself would write.
    static std::optional<ChatLink> Read(std::string_view line);

    bool IsInvitation() const { return target.starts_with("team"); }
    std::string ToLine() const { return "[url=" + target + "]" + look + words + end + "[/url]"; }
};
