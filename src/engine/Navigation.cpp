#include "engine/Navigation.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <memory>

#include "engine/Layers.h"
#include "engine/Log.h"
#include "engine/Physics.h"
#include "engine/World.h"

namespace engine {
namespace {

// Of whoever walks, in metres.
constexpr float walkerHeight = 2, walkerRadius = 0.5f, walkerClimb = 0.4f, walkableSlope = 45;
constexpr float cellSize = 0.2f, cellHeight = 0.1f;
constexpr int longestPath = 256;  // in polygons

template <class T, void (*Free)(T*)>
struct Freed {
    void operator()(T* made) const { Free(made); }
};
template <class T, void (*Free)(T*)>
using Owned = std::unique_ptr<T, Freed<T, Free>>;

void Require(bool isDone) {
    if (!isDone) throw std::runtime_error("the scene's floors give no way to walk");
}

struct Triangles {
    std::vector<float> vertices;
    std::vector<int> corners;

    void Add(const Shape& box) {
        constexpr int sides[6][4] = {{0, 1, 3, 2}, {4, 6, 7, 5}, {0, 4, 5, 1},
                                     {2, 3, 7, 6}, {0, 2, 6, 4}, {1, 5, 7, 3}};
        const int first = int(vertices.size() / 3);
        for (int i = 0; i < 8; ++i) {
            const Vector3 corner{i & 4 ? box.half.x : -box.half.x, i & 2 ? box.half.y : -box.half.y,
                                 i & 1 ? box.half.z : -box.half.z};
            const Vector3 placed = box.center + box.rotation * corner;
            vertices.insert(vertices.end(), {placed.x, placed.y, placed.z});
        }
        for (const auto& side : sides) {
            for (const int corner : {0, 1, 2, 0, 2, 3}) corners.push_back(first + side[corner]);
        }
    }
};

/// All the floors of one scene as a mesh of polygons to walk on.
class Mesh {
public:
    explicit Mesh(const Triangles& floors) {
        rcContext context(false);
        rcConfig config{};
        config.cs = cellSize;
        config.ch = cellHeight;
        config.walkableSlopeAngle = walkableSlope;
        config.walkableHeight = int(std::ceil(walkerHeight / cellHeight));
        config.walkableClimb = int(walkerClimb / cellHeight);
        config.walkableRadius = int(std::ceil(walkerRadius / cellSize));
        config.maxEdgeLen = int(12 / cellSize);
        config.maxSimplificationError = 1.3f;
        config.minRegionArea = 16;
        config.mergeRegionArea = 400;
        config.maxVertsPerPoly = DT_VERTS_PER_POLYGON;
        config.detailSampleDist = cellSize * 6;
        config.detailSampleMaxError = cellHeight;
        const int vertexCount = int(floors.vertices.size() / 3), count = int(floors.corners.size() / 3);
        rcCalcBounds(floors.vertices.data(), vertexCount, config.bmin, config.bmax);
        config.bmax[1] += walkerHeight;
        rcCalcGridSize(config.bmin, config.bmax, config.cs, &config.width, &config.height);

        const Owned<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
        Require(rcCreateHeightfield(&context, *solid, config.width, config.height, config.bmin, config.bmax, config.cs,
                                    config.ch));
        std::vector<unsigned char> areas(std::size_t(count), 0);
        rcMarkWalkableTriangles(&context, config.walkableSlopeAngle, floors.vertices.data(), vertexCount,
                                floors.corners.data(), count, areas.data());
        Require(rcRasterizeTriangles(&context, floors.vertices.data(), vertexCount, floors.corners.data(), areas.data(),
                                     count, *solid, config.walkableClimb));
        rcFilterLowHangingWalkableObstacles(&context, config.walkableClimb, *solid);
        rcFilterLedgeSpans(&context, config.walkableHeight, config.walkableClimb, *solid);
        rcFilterWalkableLowHeightSpans(&context, config.walkableHeight, *solid);

        const Owned<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
        Require(rcBuildCompactHeightfield(&context, config.walkableHeight, config.walkableClimb, *solid, *open));
        Require(rcErodeWalkableArea(&context, config.walkableRadius, *open));
        Require(rcBuildDistanceField(&context, *open));
        Require(rcBuildRegions(&context, *open, 0, config.minRegionArea, config.mergeRegionArea));
        const Owned<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
        Require(rcBuildContours(&context, *open, config.maxSimplificationError, config.maxEdgeLen, *contours));
        const Owned<rcPolyMesh, rcFreePolyMesh> polygons(rcAllocPolyMesh());
        Require(rcBuildPolyMesh(&context, *contours, config.maxVertsPerPoly, *polygons) && polygons->npolys > 0);
        const Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> detail(rcAllocPolyMeshDetail());
        Require(rcBuildPolyMeshDetail(&context, *polygons, *open, config.detailSampleDist, config.detailSampleMaxError,
                                      *detail));
        std::fill_n(polygons->flags, polygons->npolys, std::uint16_t(1));

        dtNavMeshCreateParams params{};
        params.verts = polygons->verts;
        params.vertCount = polygons->nverts;
        params.polys = polygons->polys;
        params.polyAreas = polygons->areas;
        params.polyFlags = polygons->flags;
        params.polyCount = polygons->npolys;
        params.nvp = polygons->nvp;
        params.detailMeshes = detail->meshes;
        params.detailVerts = detail->verts;
        params.detailVertsCount = detail->nverts;
        params.detailTris = detail->tris;
        params.detailTriCount = detail->ntris;
        params.walkableHeight = walkerHeight;
        params.walkableRadius = walkerRadius;
        params.walkableClimb = walkerClimb;
        rcVcopy(params.bmin, polygons->bmin);
        rcVcopy(params.bmax, polygons->bmax);
        params.cs = config.cs;
        params.ch = config.ch;
        params.buildBvTree = true;
        unsigned char* data = nullptr;
        int size = 0;
        Require(dtCreateNavMeshData(&params, &data, &size));
        mesh.reset(dtAllocNavMesh());
        Require(dtStatusSucceed(mesh->init(data, size, DT_TILE_FREE_DATA)));
        query.reset(dtAllocNavMeshQuery());
        Require(dtStatusSucceed(query->init(mesh.get(), 2048)));
    }

    std::vector<Vector3> FindPath(Vector3 from, Vector3 to) const {
        const dtQueryFilter filter;
        // Near enough to stand on the way; a goal may lie farther off it.
        const float nearStart[] = {2, 4, 2}, nearEnd[] = {30, 10, 30};
        dtPolyRef first = 0, last = 0, polygons[longestPath];
        float start[3], end[3];
        query->findNearestPoly(&from.x, nearStart, &filter, &first, start);
        query->findNearestPoly(&to.x, nearEnd, &filter, &last, end);
        int count = 0;
        if (!first || !last ||
            dtStatusFailed(query->findPath(first, last, start, end, &filter, polygons, &count, longestPath)) ||
            count == 0) {
            return {};
        }
        if (polygons[count - 1] != last) query->closestPointOnPoly(polygons[count - 1], end, end, nullptr);
        float corners[longestPath][3];
        int cornerCount = 0;
        query->findStraightPath(start, end, polygons, count, corners[0], nullptr, nullptr, &cornerCount, longestPath);
        std::vector<Vector3> path{from};
        for (int i = 1; i < cornerCount; ++i) path.push_back({corners[i][0], corners[i][1], corners[i][2]});
        return path;
    }

private:
    Owned<dtNavMesh, dtFreeNavMesh> mesh;
    Owned<dtNavMeshQuery, dtFreeNavMeshQuery> query;
};

/// The mesh of the scene that is there now; nothing when it has no floors.
const Mesh* TheMesh() {
    static std::unique_ptr<Mesh> mesh;
    static const World* world = nullptr;
    static int sceneLoads = -1;
    if (world == &TheWorld() && sceneLoads == TheWorld().SceneLoads()) return mesh.get();
    world = &TheWorld();
    sceneLoads = TheWorld().SceneLoads();
    mesh.reset();
    Triangles floors;
    for (const Ref<Collider>& collider : ActiveColliders()) {
        const bool isGround =
            collider && (collider->node.layer == Layer("Floor") || collider->node.layer == Layer("Wall"));
        if (isGround && !collider->isTrigger && Ref<BoxCollider>(dynamic_cast<BoxCollider*>(&*collider))) {
            floors.Add(collider->WorldShape());
        }
    }
    if (floors.corners.empty()) return nullptr;
    try {
        mesh = std::make_unique<Mesh>(floors);
    } catch (const std::exception& error) {
        log::Error("{}: {}", TheWorld().SceneName(), error.what());
    }
    return mesh.get();
}

}  // namespace

std::vector<Vector3> FindPath(Vector3 from, Vector3 to) {
    const Mesh* const mesh = TheMesh();
    return mesh ? mesh->FindPath(from, to) : std::vector<Vector3>();
}

void NavigationAgent::Declare(Declaration& declare) {
    declare.Field("speed", &NavigationAgent::speed);
    declare.Field("acceleration", &NavigationAgent::acceleration);
    declare.Field("angularSpeed", &NavigationAgent::angularSpeed);
    declare.Field("radius", &NavigationAgent::radius);
}

void NavigationAgent::SetDestination(Vector3 point) {
    if (!IsActive()) return;
    corners = FindPath(node.Position(), point);
    if (!corners.empty()) corners.erase(corners.begin());
}

float NavigationAgent::RemainingDistance() const {
    float distance = 0;
    Vector3 from = node.Position();
    for (const Vector3& corner : corners) distance += Distance(std::exchange(from, corner), corner);
    return distance;
}

void NavigationAgent::PerFrame() {
    if (isStopped || corners.empty()) {
        pace = 0;
        return;
    }
    const float seconds = Time().delta;
    pace = std::min(pace + acceleration * seconds, speed);
    Vector3 position = node.Position();
    for (float left = pace * seconds; left > 0 && !corners.empty();) {
        const Vector3 way = corners.front() - position;
        const float distance = way.Length();
        if (distance > left) {
            position += way / distance * left;
            break;
        }
        position = corners.front();
        corners.erase(corners.begin());
        left -= distance;
    }
    if (angularSpeed > 0 && !corners.empty()) {
        Vector3 ahead = corners.front() - position;
        ahead.y = 0;
        if (ahead.Length() > 1e-3f) {
            const float turn = Angle(node.Forward(), ahead);
            const float part = turn > 0 ? angularSpeed * seconds / turn : 1;
            node.SetRotation(Slerp(node.Rotation(), Quaternion::Look(ahead), part));
        }
    }
    node.SetPosition(position);
}

}  // namespace engine
