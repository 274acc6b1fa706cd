#include <algorithm>
#include <cstdlib>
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

using Colors = std::vector<Color>;  // by rank; the last one is for all above, too

struct Shape {
    Colors colors;
    std::string kind;
    std::vector<float> numbers;
    int from = 0;  // the lowest rank that has it
};
struct Icon {
    std::vector<std::string> words;
    std::vector<Shape> shapes;
};
struct Found {
    const Icon* icon;
    int rank;  // the number that ends the name
};

std::string Lower(std::string text) {
    for (char& letter : text) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return text;
}

Colors ReadColors(std::istringstream&& words) {
    Colors colors;
    for (std::string word; words >> word;) {
        if (!engine::ReadColor(colors.emplace_back(), word)) return {};
    }
    return colors;
}

/// The parts of the file content/Images/icons.txt, which explains itself.
class IconReader {
public:
    std::vector<Icon> Read() {
        std::istringstream lines(engine::ContentText("Images/icons").value_or(""));
        for (std::string line; std::getline(lines, line);) {
            if (line.empty() || line.front() == '#') continue;
            const bool isRead = line.front() == ' ' ? ReadShape(std::istringstream(line)) : ReadName(line);
            if (!isRead) engine::log::Error("Images/icons.txt has no such shape: {}", line);
        }
        return std::move(icons);
    }

private:
    /// Of colours, or words of a picture.
    bool ReadName(const std::string& line) {
        if (const std::size_t equals = line.find(" = "); equals != line.npos) {
            Colors& colors = named[line.substr(0, equals)] = ReadColors(std::istringstream(line.substr(equals + 3)));
            return !colors.empty();
        }
        icons.emplace_back();
        std::istringstream words(Lower(line));
        for (std::string word; std::getline(words >> std::ws, word, ',');) icons.back().words.push_back(word);
        return true;
    }

    bool ReadShape(std::istringstream&& words) {
        if (icons.empty()) return false;
        Shape shape;
        std::string color;
        words >> color;
        if (color.ends_with('+')) {
            shape.from = std::atoi(color.c_str());
            words >> color;
        }
        words >> shape.kind;
        if (color == "like") return Copy(shape.kind, shape.from);
        for (float number = 0; words >> number;) shape.numbers.push_back(number);
        const std::size_t count = shape.numbers.size();
        const bool isWhole = shape.kind == "disc"  ? count == 3
                             : shape.kind == "box" ? count == 4
                                                   : shape.kind == "area" && count >= 6 && count % 2 == 0;
        const auto range = named.find(color);
        shape.colors = range == named.end() ? ReadColors(std::istringstream(color)) : range->second;
        if (!isWhole || !words.eof() || shape.colors.empty()) return false;
        icons.back().shapes.push_back(std::move(shape));
        return true;
    }

    bool Copy(const std::string& word, int from) {
        const auto other = std::ranges::find_if(
            icons, [&](const Icon& icon) { return std::ranges::find(icon.words, word) != icon.words.end(); });
        if (other == icons.end()) return false;
        for (Shape shape : other->shapes) {
            shape.from = std::max(shape.from, from);
            icons.back().shapes.push_back(std::move(shape));
        }
        return true;
    }

    std::vector<Icon> icons;
    std::unordered_map<std::string, Colors> named;
};

int RankOf(const std::string& name) {
    const std::size_t last = name.find_last_not_of("0123456789");
    return std::atoi(name.c_str() + (last == name.npos ? 0 : last + 1));
}

Found Find(const std::string& name) {
    static const std::vector<Icon> icons = IconReader().Read();
    static std::unordered_map<std::string, Found> known;
    const auto [entry, isNew] = known.try_emplace(name, Found{nullptr, RankOf(name)});
    if (!isNew) return entry->second;
    const std::string lower = Lower(name);
    const auto isIn = [&](const std::string& word) { return lower.find(word) != lower.npos; };
    const auto found =
        std::ranges::find_if(icons, [&](const Icon& icon) { return std::ranges::any_of(icon.words, isIn); });
    if (found != icons.end()) entry->second.icon = &*found;
    return entry->second;
}

}  // namespace

bool DrawIcon(Canvas& canvas, const std::string& name, Rect place, Color tint) {
    const auto [icon, rank] = Find(name);
    if (!icon) return false;
    const float unit = std::min(place.width, place.height) / 100;
    const Vector2 corner{place.x + place.width / 2 - unit * 50, place.y + place.height / 2 - unit * 50};
    for (const auto& [colors, kind, numbers, from] : icon->shapes) {
        if (rank < from) continue;
        // Lit from above.
        const auto lit = [color = colors[std::min(std::size_t(rank), colors.size() - 1)] * tint](float up) {
            return Light(color, 0.85f + 0.2f * up / 100);
        };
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
