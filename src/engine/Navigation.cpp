/*
 * Turns the scene's box colliders into a walking mesh with Recast, asks Detour for ways through it
 * and moves agents along them. SetDestination calls FindPath, which has BuildWays gather the boxes
 * and fetch or make a WalkMesh, then cuts the result at barriers; PerFrame walks the corners that
 * are left. The current mesh lies in `ways`, and MeshOf keeps recent ones for return visits.
 * Neither is locked, and a Detour query holds its search state inside, so these calls belong on
 * one thread.
 */
#include "engine/Navigation.h"

#include <recastnavigation/DetourCommon.h>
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
constexpr float touching = 0.05f;
constexpr int tileCells = 240;
constexpr float tileSize = tileCells * cellSize;
// In metres. A tile is 240 * 0.2 = 48 wide, so 1000 needs at most 21 a side, 441 in all, which
// fits into the 512 of `mostTiles`. Raise one and the other must follow.
constexpr float widest = 1000;
constexpr int mostTiles = 1 << 9, mostPolygons = 1 << 13;  // in a mesh, and in each; together they have 22 bits
constexpr int longestPath = 256;                           // in polygons

// What Recast and Detour allocate has to go back through their own free functions, not through
// delete.
template <class T, void (*Free)(T*)>
struct Freed {
    void operator()(T* made) const { Free(made); }
};
template <class T, void (*Free)(T*)>
using Owned = std::unique_ptr<T, Freed<T, Free>>;

// A throw here ends the making of the whole mesh; BuildWays catches it, and the scene is left
// without ways.
void Require(bool isDone) {
    if (!isDone) throw std::runtime_error("the scene's floors give no way to walk");
}

/// A box to walk on, or one that stands in the way.
struct Ground {
    explicit Ground(const Shape& box) : around(Around(box)) {
        for (int i = 0; i < 8; ++i) {
            // The bits of i choose the signs: 4 for x, 2 for y, 1 for z, so corner 5 is +x, -y,
            // +z. The triangle table in AddTile counts on this numbering.
            corners[i] =
                box.center + box.rotation * Vector3{i & 4 ? box.half.x : -box.half.x, i & 2 ? box.half.y : -box.half.y,
                                                    i & 1 ? box.half.z : -box.half.z};
        }
    }
    // Compares exactly, so a box moved by the least bit counts as new ground and leads to a new
    // mesh.
    bool operator==(const Ground& other) const { return std::ranges::equal(corners, other.corners); }

    Vector3 corners[8];
    Box around;
};

rcConfig Settings() {
    rcConfig config{};
    config.cs = cellSize;
    config.ch = cellHeight;
    config.walkableSlopeAngle = walkableSlope;
    // Recast wants whole cells. Height and radius are rounded up and the climb down, so the mesh
    // doesn't promise more than the walker can do: 2 m are 20 cells, 0.5 m become 3, 0.4 m are 4.
    config.walkableHeight = int(std::ceil(walkerHeight / cellHeight));
    config.walkableClimb = int(walkerClimb / cellHeight);
    config.walkableRadius = int(std::ceil(walkerRadius / cellSize));
    config.maxEdgeLen = int(12 / cellSize);
    config.maxSimplificationError = 1.3f;
    config.minRegionArea = 16;
    config.maxVertsPerPoly = DT_VERTS_PER_POLYGON;
    config.detailSampleDist = cellSize * 6;
    config.detailSampleMaxError = cellHeight;
    // Each tile also sees a strip of its neighbours. Without it, erosion would take the tile's
    // edge for the end of the floor and leave a gap at each seam. Here the strip is 6 cells, the
    // width 252.
    config.borderSize = config.walkableRadius + 3;
    config.tileSize = tileCells;
    config.width = config.height = tileCells + 2 * config.borderSize;
    return config;
}

/// All the floors of one scene as a mesh of polygons to walk on, in square tiles: so the work grows with the ground,
/// and no faster.
class WalkMesh {
public:
    // `grounds` must not be empty; BuildWays sees to that.
    explicit WalkMesh(const std::vector<Ground>& grounds) {
        Box around = grounds.front().around;
        for (const Ground& ground : grounds) around = around.With(ground.around);
        around.high.y += walkerHeight;
        const Vector3 size = around.high - around.low;
        // Written with a negation so that a NaN size is refused, too.
        if (!(size.x <= widest && size.z <= widest)) throw std::runtime_error("the ground is too wide for ways");

        dtNavMeshParams params{};
        // Detour finds a point's tile by counting from this origin; AddTile must lay its tiles
        // from the same corner.
        rcVcopy(params.orig, &around.low.x);
        params.tileWidth = params.tileHeight = tileSize;
        params.maxTiles = mostTiles;
        params.maxPolys = mostPolygons;
        mesh.reset(dtAllocNavMesh());
        Require(dtStatusSucceed(mesh->init(&params)));
        bool hasGround = false;
        for (int row = 0; float(row) * tileSize < size.z; ++row) {
            for (int column = 0; float(column) * tileSize < size.x; ++column) {
                // `|=` doesn't stop at the first true, so the remaining tiles are still added.
                hasGround |= AddTile(grounds, around, column, row);
            }
        }
        Require(hasGround);
        query.reset(dtAllocNavMeshQuery());
        // The query can hold 2048 search nodes; a search that runs out of them gives a way only
        // part of the distance.
        Require(dtStatusSucceed(query->init(mesh.get(), 2048)));
    }

    // The way starts with `from` itself, not with the nearest point on the mesh; it is empty when
    // there is none. SetDestination relies on that first corner.
    std::vector<Vector3> FindPath(Vector3 from, Vector3 to) const {
        const dtQueryFilter filter;
        // Near enough to stand on the way; a goal may lie farther off it.
        const float nearStart[] = {2, 4, 2}, nearEnd[] = {30, 10, 30};
        dtPolyRef first = 0, last = 0, polygons[longestPath];
        float start[3], end[3];
        // When nothing is near enough the reference is 0, which the test below takes for no way.
        query->findNearestPoly(&from.x, nearStart, &filter, &first, start);
        query->findNearestPoly(&to.x, nearEnd, &filter, &last, end);
        int count = 0;
        if (!first || !last ||
            dtStatusFailed(query->findPath(first, last, start, end, &filter, polygons, &count, longestPath)) ||
            count == 0) {
            return {};
        }
        // When the goal can't be reached, Detour gives the way to the nearest polygon it found.
        // The end is moved onto that polygon, so the way stops there.
        if (polygons[count - 1] != last) query->closestPointOnPoly(polygons[count - 1], end, end, nullptr);
        float corners[longestPath][3];
        dtPolyRef under[longestPath];
        int cornerCount = 0;
        query->findStraightPath(start, end, polygons, count, corners[0], nullptr, under, &cornerCount, longestPath);
        std::vector<Vector3> path{from};
        // From the last kept corner this looks past corner i to the next one. With corners S, A,
        // B, G: if S sees B, A is dropped; if S then doesn't see G, B is kept and the looking goes
        // on from B.
        for (int last = 0, i = 1; i < cornerCount; ++i) {
            // The way through the polygons has bends where only their own corners lie: straight on wherever one can.
            if (i + 1 < cornerCount && IsStraight(under[last], corners[last], corners[i + 1])) continue;
            last = i;
            path.push_back({corners[i][0], corners[i][1], corners[i][2]});
        }
        return path;
    }

private:
    bool IsStraight(dtPolyRef under, const float* from, const float* to) const {
        const dtQueryFilter filter;
        float part = 0, normal[3];  // of the way
        if (dtStatusFailed(query->raycast(under, from, to, &filter, &part, normal, nullptr, nullptr, 0))) return false;
        // An unhindered ray gives a huge `part`, so the left side is negative and passes. A 10 m
        // way stopped at 0.996 has 0.04 m left and passes as well.
        return (1 - part) * dtVdist2D(from, to) < touching;  // a corner lies on the wall's own line
    }

    /// False when nobody can walk there.
    bool AddTile(const std::vector<Ground>& grounds, const Box& all, int column, int row) {
        rcConfig config = Settings();
        const float border = float(config.borderSize) * cellSize;
        const Vector3 corner = all.low + Vector3{float(column) * tileSize, 0, float(row) * tileSize};
        const Box tile = Box{corner, {corner.x + tileSize, all.high.y, corner.z + tileSize}}.Wider(border);
        rcVcopy(config.bmin, &tile.low.x);
        rcVcopy(config.bmax, &tile.high.x);

        rcContext context(false);
        const Owned<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
        Require(rcCreateHeightfield(&context, *solid, config.width, config.height, config.bmin, config.bmax, config.cs,
                                    config.ch));
        // The numbers are those of Ground's corners. The order in each triangle makes its normal
        // point outwards, and Recast marks as walkable what points up, such as 2 3 7 on top;
        // reversed, floors would be lost.
        constexpr int sides[] = {0, 1, 3, 0, 3, 2, 4, 6, 7, 4, 7, 5, 0, 4, 5, 0, 5, 1,
                                 2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 5, 7, 1, 7, 3};  // of a box, as triangles
        constexpr int triangles = int(std::size(sides)) / 3;
        bool isEmpty = true;
        for (const Ground& ground : grounds) {
            if (!ground.around.Touches(tile)) continue;
            isEmpty = false;
            unsigned char areas[triangles] = {};
            // Areas start at 0, not walkable, and faces up to the slope limit are marked. Steeper
            // ones are still drawn in below, as obstacles. Floors and walls are treated alike, so
            // the top of a wall can be walkable, too.
            rcMarkWalkableTriangles(&context, config.walkableSlopeAngle, &ground.corners[0].x, 8, sides, triangles,
                                    areas);
            Require(rcRasterizeTriangles(&context, &ground.corners[0].x, 8, sides, areas, triangles, *solid,
                                         config.walkableClimb));
        }
        if (isEmpty) return false;
        // This one must come before the ledge filter: it makes low steps walkable and would
        // otherwise bring back spans which that filter has ruled out.
        rcFilterLowHangingWalkableObstacles(&context, config.walkableClimb, *solid);
        rcFilterLedgeSpans(&context, config.walkableHeight, config.walkableClimb, *solid);
        rcFilterWalkableLowHeightSpans(&context, config.walkableHeight, *solid);

        const Owned<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
        Require(rcBuildCompactHeightfield(&context, config.walkableHeight, config.walkableClimb, *solid, *open));
        // Pulls the walkable area back from walls and edges by the walker's radius, so that a way
        // can be a mere line for the walker's middle.
        Require(rcErodeWalkableArea(&context, config.walkableRadius, *open));
        // Layer regions need no distance field, so none is built before.
        Require(rcBuildLayerRegions(&context, *open, config.borderSize, config.minRegionArea));
        const Owned<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
        Require(rcBuildContours(&context, *open, config.maxSimplificationError, config.maxEdgeLen, *contours));
        const Owned<rcPolyMesh, rcFreePolyMesh> polygons(rcAllocPolyMesh());
        Require(rcBuildPolyMesh(&context, *contours, config.maxVertsPerPoly, *polygons));
        if (polygons->npolys == 0) return false;
        const Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> detail(rcAllocPolyMeshDetail());
        Require(rcBuildPolyMeshDetail(&context, *polygons, *open, config.detailSampleDist, config.detailSampleMaxError,
                                      *detail));
        // Detour's default filter passes over polygons without a flag, so each gets one; otherwise
        // no way would be found.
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
        params.tileX = column;
        params.tileY = row;
        // Building the contours has already taken the border off these bounds; config.bmin and
        // config.bmax still include it and would make neighbouring tiles overlap.
        rcVcopy(params.bmin, polygons->bmin);
        rcVcopy(params.bmax, polygons->bmax);
        params.cs = config.cs;
        params.ch = config.ch;
        params.buildBvTree = true;
        unsigned char* data = nullptr;
        int size = 0;
        Require(dtCreateNavMeshData(&params, &data, &size));
        // On success the mesh owns the data and frees it with the tile. On failure it still
        // belongs to this method, hence the dtFree before the throw.
        if (dtStatusSucceed(mesh->addTile(data, size, DT_TILE_FREE_DATA, 0, nullptr))) return true;
        dtFree(data);
        throw std::runtime_error("a part of the ground has too many corners for ways");
    }

    // The query points into the mesh, so the mesh is declared first and destroyed last.
    Owned<dtNavMesh, dtFreeNavMesh> mesh;
    Owned<dtNavMeshQuery, dtFreeNavMeshQuery> query;
};

/// The ground of the scene that is there now, and the mesh of its ways.
struct Ways {
    Ref<const Node> scene;
    // Tells a scene loaded anew from the one before.
    int sceneLoads = 0;
    bool isSettled = false;  // somebody has asked
    std::vector<Ground> grounds;
    std::shared_ptr<const WalkMesh> mesh;

    bool AreCurrent() const { return scene == TheWorld().Scene() && sceneLoads == TheWorld().SceneLoads(); }
};
Ways ways;

// The order of the colliders carries over to the result, and the comparisons in BuildWays and
// MeshOf heed it: the same boxes in another order count as another ground.
std::vector<Ground> FindGrounds() {
    std::vector<Ground> found;
    const std::uint32_t mask = LayerMask("Floor") | LayerMask("Wall");
    for (const Ref<Collider>& collider : ActiveColliders()) {
        if (!(mask & LayerMask(collider->node.layer)) || collider->isTrigger) continue;
        if (dynamic_cast<const BoxCollider*>(&*collider)) found.emplace_back(collider->WorldShape());
    }
    return found;
}

/// To make one takes longer than all else of a scene, and the player comes back to the same few again and again.
std::shared_ptr<const WalkMesh> MeshOf(const std::vector<Ground>& grounds) {
    constexpr std::size_t most = 6;
    // Asking for A in A, B, C leaves B, C, A; a seventh entry pushes out the first, the one unused
    // for longest. A mesh pushed out lives on while `ways` holds it. If making one throws, the
    // list stays as it was.
    static std::vector<std::pair<std::vector<Ground>, std::shared_ptr<const WalkMesh>>> made;  // the latest at the end
    const auto found = std::ranges::find(
        made, grounds, [](const auto& each) -> auto& { return each.first; });
    if (found != made.end()) {
        std::rotate(found, found + 1, made.end());
    } else {
        made.emplace_back(grounds, std::make_shared<const WalkMesh>(grounds));
        if (made.size() > most) made.erase(made.begin());
    }
    return made.back().second;
}

}  // namespace

void BuildWays() {
    std::vector<Ground> grounds = FindGrounds();
    if (ways.AreCurrent() && ways.grounds == grounds) return;
    // Set before the mesh is made, so a failure is remembered as well: the same ground isn't tried
    // and logged again at the next call.
    ways = {TheWorld().Scene(), TheWorld().SceneLoads(), false, std::move(grounds), nullptr};
    if (ways.grounds.empty()) return;
    try {
        ways.mesh = MeshOf(ways.grounds);
    } catch (const std::exception& error) {
        log::Error("{}: {}", TheWorld().SceneName(), error.what());
    }
}

/// It ends in front of what closes it for a while.
static void EndAtBarrier(std::vector<Vector3>& path) {
    // Barriers are not part of the mesh, so they can come and go without a new one. The ray runs
    // half a metre above the way.
    constexpr Vector3 knee{0, 0.5f, 0};
    for (std::size_t i = 1; i < path.size(); ++i) {
        const Vector3 from = path[i - 1], way = path[i] - from;
        const auto barrier = RayCast({from + knee, way}, way.Length() + walkerRadius, LayerMask("Barrier"));
        if (!barrier) continue;
        // Stops one radius short: a barrier hit at 3 m ends the way at 2.5 m, and one nearer than
        // 0.5 m ends it at the leg's start.
        path[i] = from + way.Normalized() * std::max(barrier->distance - walkerRadius, 0.f);
        return path.resize(i + 1);
    }
}

std::vector<Vector3> FindPath(Vector3 from, Vector3 to) {
    // Once settled, further changes within the scene count only after another call of BuildWays.
    if (!ways.AreCurrent() || !ways.isSettled) BuildWays();  // what the first frames have added counts, too
    ways.isSettled = true;
    std::vector<Vector3> path = ways.mesh ? ways.mesh->FindPath(from, to) : std::vector<Vector3>();
    EndAtBarrier(path);
    return path;
}

void NavigationAgent::Declare(Declaration& declare) {
    declare.Field("speed", &NavigationAgent::speed);
    declare.Field("acceleration", &NavigationAgent::acceleration);
    declare.Field("angularSpeed", &NavigationAgent::angularSpeed);
    declare.Field("radius", &NavigationAgent::radius);
}

// An inactive agent keeps its old way. A goal without a way leaves no corners, so the agent stands
// still. The first corner is dropped, being where it already is.
void NavigationAgent::SetDestination(Vector3 point) {
    if (!IsActive()) return;
    corners = FindPath(node.Position(), point);
    if (!corners.empty()) corners.erase(corners.begin());
}

// Measured along the corners, not straight to the goal; 0 both on arrival and when there is no
// way.
float NavigationAgent::RemainingDistance() const {
    float distance = 0;
    Vector3 from = node.Position();
    for (const Vector3& corner : corners) distance += Distance(std::exchange(from, corner), corner);
    return distance;
}

void NavigationAgent::PerFrame() {
    if (isStopped || corners.empty()) {
        // After a stop the agent has to gather speed from 0 again.
        pace = 0;
        return;
    }
    const float seconds = Time().delta;
    pace = std::min(pace + acceleration * seconds, speed);
    Vector3 position = node.Position();
    // What is left of the frame's way carries over a corner: with 0.5 m to go and a corner at 0.2
    // m, the agent walks 0.3 m towards the next. The division is reached only with a distance
    // above 0.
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
        // Turning ignores height, so the agent stays upright on slopes; a corner straight above or
        // below gives no direction and is skipped.
        ahead.y = 0;
        if (ahead.Length() > 1e-3f) {
            const float turn = Angle(node.Forward(), ahead);
            // The share of the remaining turn that this frame allows: 360 degrees a second for
            // 0.02 s is 7.2, of 90 that is 0.08. Slerp holds larger shares at 1, so the turn
            // doesn't overshoot.
            const float part = turn > 0 ? angularSpeed * seconds / turn : 1;
            node.SetRotation(Slerp(node.Rotation(), Quaternion::Look(ahead), part));
        }
    }
    node.SetPosition(position);
}

}  // namespace engine
