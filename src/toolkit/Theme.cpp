#include "toolkit/Theme.h"

#include <map>
#include <sstream>

#include "engine/Content.h"
#include "engine/Declaration.h"
#include "engine/Font.h"

using engine::Canvas;
using engine::Color;
using engine::Rect;
using engine::Vector2;

namespace Theme {
namespace {

Color Hex(std::string_view text) {
    Color color;
    engine::ReadColor(color, text);
    return color;
}
Color Light(Color color, float factor) {
    return {std::min(color.r * factor, 1.f), std::min(color.g * factor, 1.f), std::min(color.b * factor, 1.f), color.a};
}

// ---- frames

struct Frame {
    std::string_view start;
    const char *top, *bottom, *edge;
    float radius;  // 0.5: as round as can be
};

/// The first that the name begins with counts.
constexpr Frame frames[] = {
    // windows, and areas in them
    {"window", "2c3752", "181e2e", "c8a965", 0.03f},
    {"panel", "1d2537", "161c2a", "3d4965", 0.03f},
    {"title", "4a3f28", "2c2618", "c8a965", 0.2f},
    {"line", "4b566e", "4b566e", "00000000", 0},
    {"stage", "7d94c4", "39496e", "00000000", 0.06f},
    {"fact", "263049", "222b41", "00000000", 0.12f},
    {"row on", "4d6a9e", "34507f", "f6d98e", 0.08f},
    {"row", "2d3954", "242e45", "465470", 0.08f},
    {"list item", "2a3347", "232b3c", "46526a", 0},
    // what is pressed
    {"button close", "a5504a", "6e2c2a", "e8a597", 0.25f},
    {"button gold", "e0ab48", "a06a20", "ffe6a6", 0.22f},
    {"button", "4a72b0", "2b4776", "8fb4ea", 0.22f},
    {"tab on", "5578b4", "34507f", "f6d98e", 0.16f},
    {"tab", "34425f", "273249", "50617f", 0.16f},
    {"input", "10141d", "161b27", "5a6781", 0.15f},
    // amounts, items and bars
    {"purse", "10151f", "151b28", "56637e", 0.5f},
    {"price", "10151fd0", "10151fd0", "00000000", 0.5f},
    {"count", "ee5a4f", "b8322b", "ffd0c8", 0.5f},
    {"slot", "121824", "1b2335", "59657e", 0.12f},
    {"quality02", "4f9a4c", "234a2b", "00000000", 0.1f},
    {"quality03", "3f7fc4", "1f3d68", "00000000", 0.1f},
    {"quality04", "8f5fd0", "46296f", "00000000", 0.1f},
    {"quality05", "d88a36", "6f3f14", "00000000", 0.1f},
    {"quality06", "d9bb3c", "756014", "00000000", 0.1f},
    {"quality07", "d8564c", "6f2420", "00000000", 0.1f},
    {"quality01", "6c7890", "333c4f", "00000000", 0.1f},
    {"quality", "1b2335", "151b29", "00000000", 0.1f},
    {"bar hp", "e8605a", "a52f2c", "00000000", 0.5f},
    {"bar mp", "559ce6", "2b5c97", "00000000", 0.5f},
    {"bar exp", "e2b54c", "96701f", "00000000", 0.5f},
    {"bar", "0b0f17", "141a26", "4a5670", 0.5f},
    {"thumb", "c4cede", "7c889e", "f4f7fc", 0.5f},
    // over the scene
    {"hud gold", "e0ab48e8", "a06a20e8", "ffe6a6", 0.5f},
    {"hud", "1c2538c0", "121827c0", "7f93b880", 0.16f},
    {"round dark", "2b3752d0", "151b2ad0", "c8d4ea", 0.5f},
    {"round cover", "0a0d14c0", "0a0d14c0", "00000000", 0.5f},
    {"round", "3d5c8c", "263b5e", "7fa3d8", 0.5f},
    {"state-green", "58c25c", "3a8f3e", "9be79e", 0.5f},
    {"state-yellow", "e8bd3e", "a9841d", "f7e08f", 0.5f},
    {"state-red", "dd5147", "9b2f28", "f29a93", 0.5f},
    {"state-gray", "7b828e", "555b65", "a9b0bb", 0.5f},
    {"backdrop", "33435f", "0f141f", "00000000", 0},
    {"shade", "00000099", "00000099", "00000000", 0},
};

/// A rectangle with rounded corners.
void Round(Canvas& canvas, Rect place, float radius, Color top, Color bottom) {
    // Whole pixels leave no seams between the pieces.
    const float x = std::round(place.x), y = std::round(place.y);
    place = {x, y, std::round(place.x + place.width) - x, std::round(place.y + place.height) - y};
    radius = std::min({std::round(radius), std::floor(place.width / 2), std::floor(place.height / 2)});
    if (radius < 1) return canvas.Fill(place, top, bottom);
    const auto at = [&](float up) { return engine::Lerp(bottom, top, (up - place.y) / std::max(place.height, 1.f)); };
    const float left = place.x + radius, right = place.x + place.width - radius;
    const float low = place.y + radius, high = place.y + place.height - radius;
    canvas.Fill({left, place.y, right - left, place.height}, top, bottom);
    canvas.Fill({place.x, low, radius, high - low}, at(high), at(low));
    canvas.Fill({right, low, radius, high - low}, at(high), at(low));
    for (const auto& [edge, foot, isRight, isUpper] :
         {std::tuple(x, high, false, true), {right, high, true, true}, {x, y, false, false}, {right, y, true, false}}) {
        canvas.Quarter({edge, foot, radius, radius}, isRight, isUpper, at(foot + radius), at(foot));
    }
}

void DrawFrame(Canvas& canvas, const Frame& frame, Rect place, Color tint) {
    const float side = std::min(place.width, place.height), radius = side * frame.radius;
    const Color edge = Hex(frame.edge) * tint;
    if (edge.a > 0 && side > 30) {  // it stands out from what lies behind
        const float deep = std::clamp(side / 60, 2.f, 8.f);
        for (const float part : {1.f, 0.6f, 0.3f}) {
            const float drop = std::round(deep * part);
            const Color dark{0, 0, 0, 0.14f * tint.a};
            Round(canvas, {place.x - drop, place.y - drop - deep / 2, place.width + 2 * drop, place.height + 2 * drop},
                  radius + drop, dark, dark);
        }
    }
    const float border = edge.a > 0 && side > 8 ? std::clamp(side / 40, 1.f, 2.f) : 0;
    if (border > 0) Round(canvas, place, radius, edge, Light(edge, 0.6f));
    const Rect inside{place.x + border, place.y + border, place.width - 2 * border, place.height - 2 * border};
    Round(canvas, inside, radius - border, Hex(frame.top) * tint, Hex(frame.bottom) * tint);
    if (!frame.start.starts_with("button") && !frame.start.starts_with("tab on")) return;
    const Color light{1, 1, 1, 0.16f * tint.a}, none{1, 1, 1, 0.03f * tint.a};
    const float high = inside.height / 2;
    Round(canvas, {inside.x + 1, inside.y + high, inside.width - 2, high - 1}, radius - border, light, none);
}

// ---- drawings

/// In a square of 100 by 100 from the left bottom: "COLOUR c X Y RADIUS" is a disc, "COLOUR p X Y X Y …" an area
/// without dents. The first whose word is in the name counts.
constexpr struct {
    std::string_view words;  // with "|" between them
    const char* drawing;
} drawings[] = {
    {"head gunner|Head02",
     "3f6fa8 p 14 6 86 6 72 36 28 36, e9c3a0 c 50 52 20, 2b3850 p 12 70 88 70 82 62 18 62, 2b3850 p 32 94 68 94 72 70 "
     "28 70"},
    {"head wizard|Head03", "6f5aa8 p 14 6 86 6 72 36 28 36, 8f74cf p 50 98 80 64 74 32 26 32 20 64, e9c3a0 c 50 52 19"},
    {"head soldier|Head01", "9c4a3b p 14 6 86 6 72 36 28 36, 4a2f1e c 50 64 25, e9c3a0 c 50 54 20"},
    {"arrow up", "7ee070 p 50 92 90 46 10 46 10 46, 58c25c p 36 50 64 50 64 10 36 10"},
    {"compass",
     "e6ecf5 c 50 50 44, 2b3850 c 50 50 36, ee5a4f p 50 84 62 50 38 50 38 50, aeb9cc p 38 50 62 50 50 16 50 16"},
    {"calendar|signin",
     "e6ecf5 p 12 84 88 84 88 10 12 10, ee5a4f p 12 84 88 84 88 62 12 62, 7c889e p 26 96 34 96 34 74 26 74, 7c889e p "
     "66 96 74 96 74 74 66 74, 58c25c p 28 34 36 42 50 28 44 18, 58c25c p 44 18 50 28 72 54 64 56"},
    {"anvil|hammer",
     "aeb9cc p 4 64 30 52 30 70 4 70, aeb9cc p 28 74 94 74 86 50 30 50, 7c889e p 40 50 72 50 66 32 46 32, 7c889e p 28 "
     "32 84 32 90 14 22 14"},
    {"battle|power|fight",
     "d8dee9 p 84 92 94 94 92 84 34 26 26 34, e6ecf5 p 16 92 6 94 8 84 66 26 74 34, e8c872 p 18 44 24 50 50 24 44 18, "
     "e8c872 p 82 44 76 50 50 24 56 18, 8a5a3c p 20 30 30 20 16 6 6 16, 8a5a3c p 80 30 70 20 84 6 94 16"},
    {"quest",
     "efe2c0 p 18 94 82 94 82 6 18 6, c2ab74 p 18 94 82 94 82 86 18 86, d9534f p 42 76 58 76 54 40 46 40, d9534f c 50 "
     "27 7"},
    {"team", "c9a37e c 70 64 15, 5a7199 p 46 12 96 12 86 44 54 44, e9c3a0 c 34 68 18, 7c95bd p 4 8 64 8 54 44 14 44"},
    {"friend",
     "e9c3a0 c 40 68 20, 7c95bd p 8 8 72 8 62 42 18 42, ee5a4f c 70 44 11, ee5a4f c 86 44 11, ee5a4f p 60 39 96 39 78 "
     "16 78 16"},
    {"tower|devil",
     "7c889e p 28 76 72 76 78 6 22 6, aeb9cc p 22 94 36 94 36 72 22 72, aeb9cc p 43 94 57 94 57 72 43 72, aeb9cc p 64 "
     "94 78 94 78 72 64 72, f6d372 p 43 60 57 60 57 46 43 46, 1d2433 p 40 30 60 30 60 6 40 6"},
    {"arena|pvp|trophy",
     "c9952c c 22 72 13, c9952c c 78 72 13, f6d372 p 24 92 76 92 64 46 36 46, c9952c p 45 48 55 48 55 24 45 24, c9952c "
     "p 30 24 70 24 76 8 24 8"},
    {"fire|flame", "ee5a4f p 54 98 82 44 70 12 30 12 18 44, f6a24d p 48 70 68 36 60 12 38 12 30 36, f6d372 c 49 24 12"},
    {"skill_5|skill_10|skill_15",
     "c88cff c 50 50 44, 6d3fa6 c 50 50 32, f3e2ff p 50 92 60 50 50 8 40 50, f3e2ff p 8 50 50 60 92 50 50 40"},
    {"skill_4|skill_9|skill_14", "7c95bd p 14 84 50 94 86 84 80 38 50 6 20 38, aebfdc p 26 76 50 83 50 18 30 42"},
    {"skill_3|skill_8|skill_13",
     "aebfdc p 50 96 72 62 50 50 44 60, 7c95bd p 96 50 62 28 50 50 60 56, aebfdc p 50 4 28 38 50 50 56 40, 7c95bd p 4 "
     "50 38 72 50 50 40 44"},
    {"skill_2|skill_7|skill_12",
     "ee5a4f p 54 98 82 44 70 12 30 12 18 44, f6a24d p 48 70 68 36 60 12 38 12 30 36, f6d372 c 49 24 12"},
    {"skill_1|skill_6|skill_11", "f6d372 p 60 98 24 48 48 48 48 48, f6d372 p 40 2 76 54 50 54 48 46"},
    {"scroll|plan|paper|mail|youjian",
     "efe2c0 p 12 78 88 78 88 24 12 24, c2ab74 p 12 78 50 46 88 78 88 74 50 38 12 74"},
    {"rune|stone|scale",
     "7c889e p 28 88 72 88 90 48 64 10 30 12 10 50, c88cff p 46 74 56 74 52 30 44 30, c88cff p 38 62 62 50 62 42 38 "
     "54"},
    {"gem_phyatt|gem_crit|gem_red", "d9423c p 50 94 88 64 50 8 12 64, ff9a8a p 50 94 66 64 50 40 34 64"},
    {"gem_hp|gem_phydef|gem_green", "3fae4c p 50 94 88 64 50 8 12 64, a2f0a0 p 50 94 66 64 50 40 34 64"},
    {"gem_skiatt|gem_tru|gem_violet", "8f5fd0 p 50 94 88 64 50 8 12 64, d9bfff p 50 94 66 64 50 40 34 64"},
    {"sword|attack|weapon|blade",
     "d8dee9 p 44 90 50 98 56 90 56 36 44 36, e8c872 p 28 38 72 38 72 30 28 30, 8a5a3c p 45 30 55 30 55 12 45 12, "
     "e8c872 c 50 9 6"},
    {"pistol|gun|shot",
     "aeb9cc p 12 72 84 72 84 54 12 54, 6f7b91 p 84 68 94 68 94 58 84 58, 8a5a3c p 14 56 38 56 30 18 10 22"},
    {"staff|magic|bolt", "8a5a3c p 46 66 54 66 54 4 46 4, 6fb7ff c 50 80 16, d6efff c 45 85 5"},
    {"armor|plate|coat|robe|suit|outfit|clothes",
     "7c95bd p 22 88 40 82 60 82 78 88 84 60 70 56 70 12 30 12 30 56 16 60, 5a7199 p 46 82 54 82 54 12 46 12"},
    {"boots", "8a5a3c p 34 92 58 92 58 30 34 34, 6d452c p 34 34 60 34 88 20 88 10 34 10"},
    {"belt|sash|holster",
     "8a5a3c p 6 62 94 62 94 40 6 40, e8c872 p 36 68 64 68 64 34 36 34, 6d452c p 44 60 56 60 56 42 44 42"},
    {"necklace|amulet|ring", "e8c872 c 50 56 34, 1d2433 c 50 56 27, 7ee070 p 50 36 60 22 50 6 40 22"},
    {"wristbands|gloves|gauntlet",
     "aeb9cc p 30 90 70 90 66 50 34 50, 7c889e p 28 50 72 50 72 36 28 36, aeb9cc p 34 36 66 36 60 12 40 12"},
    {"wing|feather|fly",
     "e6ecf5 p 50 40 10 92 4 60 20 36, e6ecf5 p 50 40 90 92 96 60 80 36, aeb9cc p 50 40 20 36 26 16 44 24, aeb9cc p 50 "
     "40 80 36 74 16 56 24"},
    {"gold|coin|jinbi|bag_gold", "c9952c c 50 50 42, f6d372 c 50 50 33, c9952c p 44 68 56 68 56 32 44 32"},
    {"diamond|gem|crystal|money", "6fd3ff p 50 94 88 64 50 8 12 64, c9f1ff p 50 94 66 64 50 40 34 64"},
    {"prestige|honor|medal|rank|badge", "d9534f p 34 96 66 96 58 54 42 54, e8c872 c 50 36 28, fff2c4 c 50 36 17"},
    {"energy|lightning", "f6d372 p 60 98 24 48 48 48 48 48, f6d372 p 40 2 76 54 50 54 48 46"},
    {"hp|heart|heal|life", "dd5147 c 34 64 20, dd5147 c 66 64 20, dd5147 p 15 58 85 58 50 10 50 10"},
    {"potion|tonic|mp|mana", "aeb9cc p 42 94 58 94 58 70 42 70, 8fb9e8 c 50 38 32, 4d8fd6 p 20 42 80 42 70 14 30 14"},
    {"exp|star|astral|skillpoint",
     "f6d372 p 50 47 62 64 50 95 38 64, f6d372 p 50 47 38 64 4 62 30 41, e0b04a p 50 47 30 41 22 8 50 26, e0b04a p 50 "
     "47 50 26 78 8 70 41, f6d372 p 50 47 70 41 96 62 62 64"},
    {"chest|box|gift|reward",
     "8a5a3c p 12 64 88 64 88 14 12 14, b07a4f p 12 66 88 66 78 88 22 88, f6d372 p 43 72 57 72 57 46 43 46"},
    {"card|ticket|token|coupon", "6f5aa8 p 22 92 78 92 78 8 22 8, 9a85d6 p 30 84 70 84 70 16 30 16, f6d372 c 50 50 13"},
    {"charm|clover|luck",
     "58c25c c 36 62 17, 58c25c c 64 62 17, 58c25c c 36 36 17, 58c25c c 64 36 17, 3a8f3e p 47 30 53 30 60 4 54 4"},
    {"shield|defence|guard", "7c95bd p 14 84 50 94 86 84 80 38 50 6 20 38, aebfdc p 26 76 50 83 50 18 30 42"},
    {"bag|beibao",
     "8a5a3c p 20 70 80 70 88 10 12 10, b07a4f p 36 92 64 92 64 68 36 68, 6d452c p 42 84 58 84 58 70 42 70"},
    {"skill|book",
     "6d7fd1 p 10 84 48 76 48 10 10 18, 8f9fe6 p 90 84 52 76 52 10 90 18, e6ecf5 p 48 78 52 78 52 8 48 8"},
    {"shop|trader|buy",
     "d9534f p 8 88 92 88 84 62 16 62, e6ecf5 p 18 62 82 62 82 10 18 10, 8a5a3c p 42 44 58 44 58 10 42 10"},
    {"set|gear|shezhi",
     "aeb9cc p 44 98 56 98 56 2 44 2, aeb9cc p 2 56 98 56 98 44 2 44, aeb9cc p 12 80 20 88 88 20 80 12, aeb9cc p 80 88 "
     "88 80 20 12 12 20, aeb9cc c 50 50 34, 2b3850 c 50 50 15"},
    {"friend|team|player|role|soldier|gunner|wizard|npc|elder|smith|scholar|champion|healer|head",
     "e9c3a0 c 50 68 20, 7c95bd p 18 8 82 8 72 42 28 42"},
    {"wolf|slime|spider|monster|boss|dragon|skull",
     "e6ecf5 c 50 60 32, e6ecf5 p 34 34 66 34 62 12 38 12, 1d2433 c 38 60 9, 1d2433 c 62 60 9, 1d2433 p 47 46 53 46 50 "
     "36 50 36"},
    {"level|map|chapter|gate|forest|cave|yard|snow|tower|elite|devil|treasure|pvp|arena",
     "d9534f p 22 92 82 74 22 54 22 54, c2ab74 p 16 96 24 96 24 6 16 6"},
    {"clock|time|daily",
     "e6ecf5 c 50 50 42, 2b3850 c 50 50 34, e6ecf5 p 46 78 54 78 54 46 46 46, e6ecf5 p 46 54 72 54 72 46 46 46"},
    {"lock", "7c889e c 50 62 26, 1d2433 c 50 62 17, c2ab74 p 18 58 82 58 82 10 18 10, 6d5a2f c 50 34 8"},
    {"check|mark on|done", "7ee070 p 8 50 22 60 42 38 38 14, 7ee070 p 38 14 42 38 84 90 96 80"},
    {"cross|close", "f2c9c0 p 16 26 26 16 84 74 74 84, f2c9c0 p 74 16 84 26 26 84 16 74"},
    {"arrow left|back|prev", "e6ecf5 p 70 92 70 8 22 50 22 50"},
    {"arrow|next|more", "e6ecf5 p 30 92 78 50 30 8 30 8"},
    {"plus|add", "7ee070 p 42 86 58 86 58 14 42 14, 7ee070 p 14 58 86 58 86 42 14 42"},
    {"chat|talk|world",
     "e6ecf5 p 8 84 92 84 92 34 8 34, e6ecf5 p 24 36 46 36 20 10 20 10, 7c889e p 20 68 80 68 80 62 20 62, 7c889e p 20 "
     "54 62 54 62 48 20 48"},
    {"Task01|Task03", "f6d372 p 40 96 60 96 56 36 44 36, f6d372 c 50 16 11"},
    {"Task02|Task04",
     "f6d372 p 22 78 30 92 46 98 46 84 38 78 38 70, f6d372 p 46 98 66 94 78 80 62 76 56 84 46 84, f6d372 p 78 80 76 62 "
     "57 46 57 60 62 76, f6d372 p 57 60 57 34 43 34 43 52, f6d372 c 50 14 11"},
    {"Task05", "b8bfcc c 20 50 11, b8bfcc c 50 50 11, b8bfcc c 80 50 11"},
    {"wheel|spinner", "7fa3d8 c 50 50 42, 191f2d c 50 50 30, e6ecf5 c 50 86 10"},
};

struct Piece {
    Color color;
    std::vector<Vector2> points;  // a disc has its middle and, as x, its radius
    bool isDisc;
};

std::vector<Piece> ReadDrawing(const char* text) {
    std::vector<Piece> pieces;
    std::istringstream words(text);
    std::string color, kind;
    while (words >> color >> kind) {
        Piece piece{Hex(color), {}, kind == "c"};
        for (float x = 0, y = 0; words >> x;) {
            if (piece.isDisc && piece.points.size() == 1) {
                piece.points.push_back({x, 0});
                break;
            }
            words >> y;
            piece.points.push_back({x, y});
        }
        words.clear();
        if (words.peek() == ',') words.get();
        pieces.push_back(std::move(piece));
    }
    return pieces;
}

const std::vector<Piece>* FindDrawing(const std::string& name) {
    static std::map<std::string, std::vector<Piece>> known;
    if (const auto found = known.find(name); found != known.end())
        return found->second.empty() ? nullptr : &found->second;
    std::vector<Piece>& drawing = known[name];
    for (const auto& [words, text] : drawings) {
        for (std::size_t start = 0; start < words.size() && drawing.empty();) {
            const std::size_t end = std::min(words.find('|', start), words.size());
            if (name.find(words.substr(start, end - start)) != name.npos) drawing = ReadDrawing(text);
            start = end + 1;
        }
        if (!drawing.empty()) return &drawing;
    }
    return nullptr;
}

void Draw(Canvas& canvas, const std::vector<Piece>& drawing, Rect place, Color tint) {
    const float side = std::min(place.width, place.height) / 100;
    const Vector2 corner{place.x + (place.width - side * 100) / 2, place.y + (place.height - side * 100) / 2};
    for (const Piece& piece : drawing) {
        const Color color = piece.color * tint;
        const auto at = [&](Vector2 point) { return corner + point * side; };
        if (piece.isDisc) {
            const float radius = piece.points[1].x * side;
            const Vector2 middle = at(piece.points[0]);
            Round(canvas, {middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, radius, color,
                  Light(color, 0.8f));
            continue;
        }
        for (std::size_t i = 2; i < piece.points.size(); ++i) {
            canvas.Triangle({at(piece.points[0]), color}, {at(piece.points[i - 1]), color},
                            {at(piece.points[i]), color});
        }
    }
}

/// The first letters of its words.
std::string Initials(std::string_view name) {
    std::string initials;
    bool isStart = true;
    for (const char letter : name) {
        const bool isWord = std::isalnum(static_cast<unsigned char>(letter));
        if (isWord && isStart && initials.size() < 2) initials += char(std::toupper(letter));
        isStart = !isWord;
    }
    return initials;
}

/// The country that a level lies in: its sky from the top down, the hills, and the ground.
constexpr struct {
    std::string_view word;
    const char *sky, *haze, *hills, *ground;
} countries[] = {
    {"forest", "5f9fd8", "cfe6f2", "3f7a4c", "2c5a34"},   {"snow", "7fa8cf", "eef5fb", "a9c2da", "dfeaf4"},
    {"cave", "1b2030", "4a4a66", "2d2f45", "1f2133"},     {"devil", "2a1020", "b8452f", "4a1a24", "2a0f18"},
    {"dragon", "3a1a18", "e08a3a", "5c2a20", "38180f"},   {"elite", "3d3a6b", "d99a8a", "4b4470", "2f2b4c"},
    {"treasure", "4a3a1c", "f0c860", "7a5a24", "4f3a18"}, {"", "6aa5d6", "f2e6c4", "8a9a58", "6b7a40"},
};

void DrawCountry(Canvas& canvas, const std::string& name, Rect place, Color tint) {
    const auto country = std::find_if(std::begin(countries), std::end(countries),
                                      [&](const auto& row) { return name.find(row.word) != name.npos; });
    const Color hills = Hex(country->hills) * tint, ground = Hex(country->ground) * tint;
    Round(canvas, place, place.height * 0.06f, Hex(country->sky) * tint, Hex(country->haze) * tint);
    const auto at = [&](float x, float y) { return Vector2{place.x + x * place.width, place.y + y * place.height}; };
    const float sun = place.height * 0.18f;
    const Vector2 corner = at(0.7f, 0.6f);
    Round(canvas, {corner.x, corner.y, sun, sun}, sun, Color{1, 1, 0.9f, 0.8f} * tint, Color{1, 1, 0.9f, 0.6f} * tint);
    for (const auto& [left, top, right, height] : {std::tuple(0.f, 0.3f, 0.62f, 0.72f), {0.38f, 0.72f, 1.f, 0.56f}}) {
        canvas.Triangle({at(left, 0.2f), ground}, {at(top, height), hills}, {at(right, 0.2f), ground});
    }
    Round(canvas, {place.x, place.y, place.width, place.height * 0.24f}, place.height * 0.06f, ground,
          Light(ground, 0.7f));
}

void DrawIcon(Canvas& canvas, const std::string& name, Rect place, Color tint) {
    if (name.starts_with("level_")) return DrawCountry(canvas, name, place, tint);
    if (const auto* const drawing = FindDrawing(name)) return Draw(canvas, *drawing, place, tint);
    const float hue = float(std::hash<std::string>()(name) % 360);
    const auto part = [&](float shift) { return 0.4f + 0.2f * std::cos((hue + shift) / engine::degreesPerRadian); };
    const Color color = Color{part(0), part(120), part(240)} * tint;
    Round(canvas, place, std::min(place.width, place.height) * 0.15f, color, Light(color, 0.6f));
    const std::string initials = Initials(name);
    const int size = int(std::min(place.height * 0.5f, place.width * 0.6f));
    if (size < 8) return;
    const Vector2 wide = engine::MeasureText(initials, size);
    canvas.Text({place.x + (place.width - wide.x) / 2, place.y + (place.height - wide.y) / 2}, initials, size,
                Color{1, 1, 1, 0.9f} * tint);
}

}  // namespace

bool HasPicture(const std::string& path) { return bool(engine::ContentFile(path, {".png", ".jpg"})); }

void DrawSprite(Canvas& canvas, const std::string& name, Rect place, Color tint) {
    if (name.empty() || name == "none" || canvas.Picture(place, "Images/" + name, tint)) return;
    // Holy equipment has 22 qualities; whatever is beyond the usual ones looks like the finest.
    const std::string shown = name.starts_with("quality0") && name.size() > 9 ? "quality07" : name;
    const auto frame = std::find_if(std::begin(frames), std::end(frames),
                                    [&](const Frame& row) { return shown.starts_with(row.start); });
    if (frame == std::end(frames)) return DrawIcon(canvas, name, place, tint);
    DrawFrame(canvas, *frame, place, tint);
    // A button may carry a drawing: "button icon sword".
    const std::size_t icon = name.find("icon ");
    if (icon == name.npos) return;
    const float border = std::min(place.width, place.height) * 0.16f;
    DrawIcon(canvas, name.substr(icon + 5),
             {place.x + border, place.y + border, place.width - 2 * border, place.height - 2 * border}, tint);
}

void DrawTexture(Canvas& canvas, const std::string& path, Rect place, Color tint) {
    if (path.empty() || canvas.Picture(place, path, tint)) return;
    DrawIcon(canvas, path.substr(path.rfind('/') + 1), place, tint);
}

}  // namespace Theme
