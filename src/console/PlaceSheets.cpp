#include "console/PlaceSheets.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "actors/ModelManager.h"
#include "core/typeParser.h"
#include "data/Levels.h"
#include "data/Maps.h"
#include "data/Monsters.h"
#include "engine/Canvas.h"
#include "engine/Collider.h"
#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/OpenGl.h"
#include "engine/Physics.h"
#include "engine/ScenePainter.h"
#include "engine/World.h"
#include "scene/Cameras.h"
#include "toolkit/Theme.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr int columns = 3, rows = 2, wide = 640, high = 360;

/// One map of a level.
struct Place {
    const LevelBStruct* level;
    std::size_t map;
    const LevelMapStruct* scene;
};

class PlaceSheet {
public:
    PlaceSheet(engine::Canvas& canvas, const Place& place) : canvas(canvas), place(place) {
        canvas.Clear({});
        engine::LoadScene(place.scene->MapName);
        world.Frame(0);
        for (const char* wall : {"Wall01", "Wall02"}) {
            if (const Ref<Node> found = engine::FindNode(wall)) found->SetActive(false);
        }
    }

    void Draw() {
        const std::size_t solids = engine::ActiveRenderers().size();
        const Vector3 start = place.level->levelBCreatePoint[place.map], end = place.level->levelBNextPoint[place.map];
        const Ref<Node> player = ModelManager::CreatePeople(1);
        const LevelCubeStruct* const areas =
            TemplateLevelCube::Instance().GetLevelCubeByID(place.level->levelBCreateEnemyID[place.map]);
        std::vector<Vector3> stops{start};
        for (int area = 0; areas && area < areas->iAreaCount; ++area) {
            if (const Ref<Node> trigger = engine::FindNode(areas->cubeTrigger[std::size_t(area)])) {
                stops.push_back(trigger->Position());
            }
            if (const LevelCStruct* const waves = areas->Waves(std::size_t(area))) ShowMonsters(*waves);
        }
        stops.push_back(end);
        engine::Attach("Prefabs/Battle/EndPoint", {})->SetPosition(end);
        for (const Vector3& stop : stops) {
            player->SetPosition(stop);
            DrawAsInGame(stop);
        }
        ShowWalls();
        ShowWay(stops);
        DrawFromAbove((start + end) / 2);
        const engine::Rect picture{wide * (columns - 1) + 130, 40, 380, 280};
        Theme::DrawSprite(canvas, place.scene->MapName, picture, {});
        canvas.Text({10, 10}, fmt::format("{}: {} ({} solids)", place.level->levelName, place.scene->MapName, solids),
                    24, {1, 1, 1});
    }

private:
    /// In the next part of the sheet.
    void Draw(const engine::Camera& eye) {
        canvas.Solids();  // ends what was drawn before
        const int column = part % columns, row = part / columns;
        ++part;
        glViewport(column * wide, (rows - 1 - row) * high, wide, high);
        engine::PaintScene(canvas, eye);
        glViewport(0, 0, columns * wide, rows * high);
    }

    void DrawAsInGame(Vector3 target) {
        const Ref<Node> eye = MakeLevelCamera("Prefabs/Camera/Camera_Duplicate");
        const Ref<Camera_Duplicate> follow = eye->Get<Camera_Duplicate>();
        eye->SetPosition(target + Vector3{0, follow->height, -follow->distance});
        Draw(*eye->Get<engine::Camera>());
        engine::Destroy(eye);
    }

    void DrawFromAbove(Vector3 middle) {
        const Ref<engine::Camera> eye = engine::CreateNode("eye")->Add<engine::Camera>();
        eye->fieldOfView = 40;
        eye->node.SetEulerAngles({62, 90, 0});
        eye->node.SetPosition(middle - eye->node.Forward() * 62);
        Draw(*eye);
    }

    /// Those of the first waves, where they are born.
    static void ShowMonsters(const LevelCStruct& waves) {
        const auto places = TemplateLevelC::StringToListVector(waves.iMonsterBornPoint[0]);
        const auto kinds = typeParser::Split(waves.iMonsterIdCount[0], '|');
        for (std::size_t group = 0; group < std::min(kinds.size(), places.size()); ++group) {
            const auto* const kind =
                TemplateMonster::Instance().GetMonsterByID(typeParser::StringToArray(kinds[group], ',')[0]);
            const Ref<Node> model = kind ? engine::LoadTemplate("Prefabs/Monster/" + kind->MonsterModel) : nullptr;
            for (std::size_t i = group; model && i < places[group].size(); i += kinds.size()) {
                const Ref<Node> body = engine::Instantiate(model);
                body->SetPosition(places[group][i]);
                body->SetEulerAngles({0, 180, 0});
            }
        }
    }

    static void Show(const char* shape, Vector3 middle, engine::Quaternion rotation, Vector3 size,
                     engine::Color color) {
        const Ref<engine::Renderer> solid = engine::CreateNode("mark")->Add<engine::Renderer>();
        solid->node.SetPosition(middle);
        solid->node.SetRotation(rotation);
        solid->shape = shape;
        solid->size = size;
        solid->color = color;
    }

    static void ShowWalls() {
        for (const Ref<engine::Collider>& collider : engine::ActiveColliders()) {
            if (collider->node.layer != engine::Layer("Wall")) continue;
            const engine::Shape box = collider->WorldShape();
            const Vector3 foot = box.center - Vector3{0, box.half.y, 0};
            Show("box", foot, box.rotation, {box.half.x * 2, 1, box.half.z * 2}, {1, 0.2f, 0.2f, 0.4f});
        }
        for (const char* wall : {"Wall01", "Wall02"}) {
            if (const Ref<Node> found = engine::TheWorld().Scene().Find(wall, true)) found->SetActive(true);
        }
    }

    static void ShowWay(const std::vector<Vector3>& stops) {
        for (std::size_t stop = 1; stop < stops.size(); ++stop) {
            const std::vector<Vector3> way = engine::FindPath(stops[stop - 1], stops[stop]);
            for (std::size_t i = 1; i < way.size(); ++i) {
                const Vector3 part = way[i] - way[i - 1];
                Show("box", way[i - 1] + part / 2 + Vector3{0, 0.3f, 0}, engine::Quaternion::Look(part),
                     {0.3f, 0.3f, part.Length()}, {1, 1, 1});
            }
        }
    }

    engine::World world;
    engine::Canvas& canvas;
    const Place& place;
    int part = 0;
};

}  // namespace

bool SavePlaceSheets(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    std::map<std::string, Place> places;
    for (const LevelBStruct& level : TemplateLevelB::Instance()) {
        for (std::size_t map = 0; map < level.levelBMapID.size(); ++map) {
            const auto* const scene = TemplateLevelMap::Instance().GetLevelMapByID(level.levelBMapID[map]);
            if (scene) places.try_emplace(scene->MapName, Place{&level, map, scene});
        }
    }
    engine::Canvas canvas(columns * wide, rows * high);
    return std::ranges::all_of(places, [&](const auto& each) {
        PlaceSheet(canvas, each.second).Draw();
        return canvas.SavePicture(folder / (each.first + ".png"));
    });
}
