#include <sstream>
#include <unordered_map>

#include "engine/Content.h"
#include "engine/Declaration.h"
#include "engine/Log.h"
#include "toolkit/Drawings.h"

using engine::Canvas;
using engine::Color;
using engine::Rect;
using engine::Vector2;

namespace Theme {
namespace {

struct Shape {
    Color color;
    std::string kind;
    std::vector<float> numbers;
};
struct Icon {
    std::vector<std::string> words;
    std::vector<Shape> shapes;
};

std::string Lower(std::string text) {
    for (char& letter : text) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return text;
}

bool ReadShape(std::istringstream&& words, Shape& shape) {
    std::string color;
    words >> color >> shape.kind;
    for (float number = 0; words >> number;) shape.numbers.push_back(number);
    const std::size_t count = shape.numbers.size();
    const bool isWhole = shape.kind == "disc"  ? count == 3
                         : shape.kind == "box" ? count == 4
                                               : shape.kind == "area" && count >= 6 && count % 2 == 0;
    return isWhole && words.eof() && engine::ReadColor(shape.color, color);
}

std::vector<Icon> ReadIcons() {
    std::vector<Icon> icons;
    std::istringstream lines(engine::ContentText("Images/icons").value_or(""));
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line.front() == '#') continue;
        if (line.front() != ' ') {
            icons.emplace_back();
            std::istringstream words(Lower(line));
            for (std::string word; std::getline(words >> std::ws, word, ',');) icons.back().words.push_back(word);
        } else if (Shape shape; !icons.empty() && ReadShape(std::istringstream(line), shape)) {
            icons.back().shapes.push_back(std::move(shape));
        } else {
            engine::log::Error("Images/icons.txt has no such shape: {}", line);
        }
    }
    return icons;
}

const Icon* Find(const std::string& name) {
    static const std::vector<Icon> icons = ReadIcons();
    static std::unordered_map<std::string, const Icon*> known;
    const auto [entry, isNew] = known.try_emplace(name);
    if (!isNew) return entry->second;
    const std::string lower = Lower(name);
    const auto isIn = [&](const std::string& word) { return lower.find(word) != lower.npos; };
    const auto found =
        std::ranges::find_if(icons, [&](const Icon& icon) { return std::ranges::any_of(icon.words, isIn); });
    return entry->second = found == icons.end() ? nullptr : &*found;
}

}  // namespace

bool DrawIcon(Canvas& canvas, const std::string& name, Rect place, Color tint) {
    const Icon* const icon = Find(name);
    if (!icon) return false;
    const float unit = std::min(place.width, place.height) / 100;
    const Vector2 corner{place.x + place.width / 2 - unit * 50, place.y + place.height / 2 - unit * 50};
    for (const auto& [plain, kind, numbers] : icon->shapes) {
        // Lit from above.
        const auto lit = [color = plain * tint](float up) { return Light(color, 0.85f + 0.2f * up / 100); };
        const auto at = [&](float right, float up) {
            return Canvas::Corner{corner + Vector2{right, up} * unit, lit(up)};
        };
        if (kind == "area") {
            const auto point = [&](std::size_t i) { return at(numbers[i], numbers[i + 1]); };
            for (std::size_t i = 4; i < numbers.size(); i += 2) canvas.Triangle(point(0), point(i - 2), point(i));
            continue;
        }
        const float radius = kind == "disc" ? numbers[2] : 3;
        const Rect box = kind == "disc" ? Rect{numbers[0] - radius, numbers[1] - radius, 2 * radius, 2 * radius}
                                        : Rect{numbers[0], numbers[1], numbers[2], numbers[3]};
        const Vector2 low = at(box.x, box.y).place;
        canvas.Round({low.x, low.y, box.width * unit, box.height * unit}, radius * unit, lit(box.y + box.height),
                     lit(box.y));
    }
    return true;
}

}  // namespace Theme
