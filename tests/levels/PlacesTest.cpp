// The places that levels lead through: everybody can stand where he is born, walk on from there, and be seen.
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "LogCapture.h"
#include "core/typeParser.h"
#include "data/Levels.h"
#include "data/Maps.h"
#include "engine/Camera.h"
#include "engine/Collider.h"
#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Renderer.h"
#include "levels/LevelRun.h"
#include "scene/Floor.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr float tall = 2, wide = 0.5f;

class Places : public testing::Test {
protected:
    static void SetUpTestSuite() { LevelRun::LoadContent(); }
};

/// Nothing but the ground reaches into a body there.
bool IsFree(Vector3 place) {
    const auto ground = StaticFuns::GetFloorPoint(place);
    if (!ground || std::abs(ground->y - place.y) > 0.2f) return false;
    const std::uint32_t others = ~engine::LayerMask("Floor");
    const auto inside = engine::OverlapSphere(place + Vector3{0, tall / 2, 0}, wide, others);
    return std::ranges::all_of(inside, [](const Ref<engine::Collider>& one) { return one->isTrigger; });
}

bool IsReached(Vector3 from, Vector3 to) {
    const std::vector<Vector3> way = engine::FindPath(from, to);
    return !way.empty() && Distance(way.back(), to) < wide;
}

/// From where the camera hovers in a fight.
bool IsSeen(Vector3 place) {
    constexpr Vector3 camera{0, 15, -21};
    const engine::Ray ray{place + Vector3{0, tall / 2, 0}, camera.Normalized()};
    return std::ranges::none_of(engine::ActiveRenderers(), [&](const Ref<engine::Renderer>& body) {
        if (body->color.a < 1 || body->shape == "plane" || body->shape == "disc") return false;
        const Vector3 half = Scale(body->node.WorldScale(), body->size) * (body->shape == "box" ? 0.5f : 0.35f);
        return Meet(ray, {body->node.Position(), body->node.Rotation(), half}).has_value();
    });
}

void CheckMap(const LevelBStruct& level, std::size_t map) {
    const LevelMapStruct* const scene = TemplateLevelMap::Instance().GetLevelMapByID(level.levelBMapID[map]);
    const LevelCubeStruct* const areas = TemplateLevelCube::Instance().GetLevelCubeByID(level.levelBCreateEnemyID[map]);
    ASSERT_TRUE(scene && areas) << level.levelName;
    engine::World world;
    engine::LoadScene(scene->MapName);
    world.Frame(0);
    const auto walls = typeParser::Split(areas->allWalls, '|');
    for (const std::string_view wall : walls) {
        ASSERT_TRUE(engine::FindNode(wall)) << scene->MapName << " has no " << wall;
        engine::FindNode(wall)->SetActive(false);
    }

    Vector3 from = level.levelBCreatePoint[map];
    const auto check = [&](Vector3 place, const std::string& who) {
        const std::string where = fmt::format("{}: {} at {:.1f}, {:.1f}, {:.1f} in {}", level.levelName, who, place.x,
                                              place.y, place.z, scene->MapName);
        EXPECT_TRUE(IsFree(place)) << where << " has no room";
        EXPECT_TRUE(IsReached(from, place)) << where << " can't be reached";
        EXPECT_TRUE(IsSeen(place)) << where << " stands behind something";
    };
    check(from, "the player");
    for (std::size_t area = 0; area < std::size_t(areas->iAreaCount); ++area) {
        const Ref<Node> trigger = engine::FindNode(areas->cubeTrigger[area]);
        ASSERT_TRUE(trigger) << scene->MapName;
        check(trigger->Position(), "the begin of a fight");
        from = trigger->Position();
        for (const std::string_view value : typeParser::Split(areas->cubeEventPara[area], '|')) {
            for (const std::string_view wall : typeParser::Split(value, ',')) {
                const bool isKnown = typeParser::Parse<int>(wall) || std::ranges::count(walls, wall) > 0;
                EXPECT_TRUE(isKnown) << scene->MapName << " can't close " << wall;
            }
        }
        const LevelCStruct* const row = areas->Waves(area);
        ASSERT_TRUE(row) << level.levelName << " has no monsters";
        std::set<std::string> places(row->iMonsterBornPoint.begin(), row->iMonsterBornPoint.end());
        for (const std::string& names : places) {
            for (const auto& group : TemplateLevelC::StringToListVector(names)) {
                for (const Vector3& place : group) check(place, "a monster");
            }
        }
    }
    check(level.levelBNextPoint[map], "the end");
}

TEST_F(Places, HaveRoomForAllAndLeadToTheEnd) {
    const LogCapture log;
    for (const LevelBStruct& level : TemplateLevelB::Instance()) {
        for (std::size_t map = 0; map < level.levelBMapID.size(); ++map) CheckMap(level, map);
    }
    EXPECT_EQ(fmt::format("{}", fmt::join(log.Lines(), "\n")), "") << "their files have mistakes";
}

TEST_F(Places, AreOnThePicturesOfTheirLevels) {
    for (const LevelAStruct& level : TemplateLevelA::Instance().GetLevelDic()) {
        const LevelBStruct* const maps = TemplateLevelB::Instance().GetLevelBByID(level.levelAMapConfig);
        ASSERT_TRUE(maps) << level.levelAID;
        const std::string& scene = TemplateLevelMap::Instance().GetLevelMapByID(maps->levelBMapID[0])->MapName;
        EXPECT_EQ(level.levelAPictureShow, scene) << level.levelASubLevelName;
        engine::World world;
        const Ref<Node> original = engine::LoadTemplate("Scenes/" + scene);
        EXPECT_TRUE(original && original->GetBelow<engine::Camera>(true)) << scene << " has no camera for its picture";
    }
}

}  // namespace
