#include "engine/SolidBatch.h"

#include <fmt/format.h>

#include "engine/Solids.h"

namespace engine {
namespace {

// The sun's picture of the world, which tells what lies in shadow.
constexpr float shadowReach = 32;   // units from its middle to each side
constexpr float shadowAhead = 24;   // from the eye to its middle
constexpr float shadowLength = 16;  // from a body to the ground, at most

// ---- shaders

constexpr char litCorners[] = R"(
layout(location = 0) in vec3 place;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec3 x;
layout(location = 3) in vec3 y;
layout(location = 4) in vec3 z;
layout(location = 5) in vec3 origin;
layout(location = 6) in vec4 color;
layout(location = 7) in float glow;
layout(location = 8) in uint lamps;
uniform mat4 toPicture, toShadow;
uniform vec3 sun, sunlight, shade;
invariant gl_Position;
flat out vec4 surface;
flat out vec3 inShade;  // the light that comes from everywhere
flat out float facing;  // the sun, 0 to 1
flat out uint lampsHere;
flat out vec3 besideShadow;  // what lies in the sun throws no shadow on itself
out vec3 world, shadowPlace;
void main() {
    world = origin + x * place.x + y * place.y + z * place.z;
    vec3 up = normalize(cross(y, z) * normal.x + cross(z, x) * normal.y + cross(x, y) * normal.z);
    float toSun = dot(up, sun);
    // What turns away from the sun has no need of a shadow; some warmth comes round the edge.
    float share = clamp(toSun * 4.0, 0.0, 1.0);
    float warmth = max((toSun + 0.35) / 1.35, 0.0);
    vec3 cool = mix(vec3(0.56, 0.52, 0.48), vec3(0.56, 0.58, 0.66), up.y * 0.5 + 0.5) * shade;  // from below, above
    surface = color;
    inShade = mix(cool + sunlight * warmth * (1.0 - share), vec3(1), glow);
    facing = warmth * share * (1.0 - glow);
    lampsHere = lamps;
    gl_Position = toPicture * vec4(world, 1);
    shadowPlace = (toShadow * vec4(world, 1)).xyz * 0.5 + 0.5;
    besideShadow = mat3(toShadow) * up * 0.025;
})";
constexpr char litPixels[] = R"(
flat in vec4 surface;
flat in vec3 inShade;
flat in float facing;
flat in uint lampsHere;
flat in vec3 besideShadow;
in vec3 world, shadowPlace;
uniform sampler2DShadow shadows;
uniform vec4 lampPlaces[32];  // and how far they reach
uniform vec3 lampColors[32];
uniform vec3 haze, sunlight;
uniform float gray;
out vec4 color;
void main() {
    vec3 light = inShade + sunlight * (facing * texture(shadows, shadowPlace + besideShadow));
#ifdef LAMPS
    vec3 lamps = vec3(0);
    for (uint rest = lampsHere; rest != 0u; rest &= rest - 1u) {
        int lamp = (floatBitsToInt(float(rest & (~rest + 1u))) >> 23) - 127;  // the lowest bit that is left
        vec4 place = lampPlaces[lamp];
        lamps += lampColors[lamp] * max(1.0 - distance(place.xyz, world) / place.w, 0.0);
    }
    light += lamps / (1.0 + 2.0 * lamps);  // many make it hardly brighter than a few
#endif
    float far = clamp((1.0 / gl_FragCoord.w - 25.0) / 90.0, 0.0, 0.7);
    vec3 seen = mix(surface.rgb * light, haze, far);
    color = vec4(mix(seen, vec3(dot(seen, vec3(0.3, 0.6, 0.1))), gray), surface.a);
})";

/// What shines is flat: the height of a corner is how bright it is there, unless it is round.
constexpr char shiningCorners[] = R"(
layout(location = 0) in vec3 place;
layout(location = 1) in vec3 brightness;  // in the middle, its rise from there, and its fall to the edge
layout(location = 2) in vec3 x;
layout(location = 4) in vec3 z;
layout(location = 5) in vec3 origin;
layout(location = 6) in vec4 color;
uniform mat4 toPicture;
uniform vec3 haze;
uniform float gray;
flat out vec4 light;
flat out vec3 bright;
out vec3 at;
void main() {
    gl_Position = toPicture * vec4(origin + x * place.x + z * place.z, 1);
    float distance = (toPicture * vec4(origin, 1)).w;
    vec3 seen = mix(color.rgb, haze, clamp((distance - 25.0) / 90.0, 0.0, 0.7));
    light = vec4(mix(seen, vec3(dot(seen, vec3(0.3, 0.6, 0.1))), gray), color.a);
    bright = brightness;
    at = place;
})";
constexpr char shiningPixels[] = R"(
flat in vec4 light;
flat in vec3 bright;
in vec3 at;
out vec4 color;
void main() {
    float way = length(at.xz);
    float round = clamp(min(bright.x + bright.y * way, (0.5 - way) * bright.z), 0.0, 1.0);
    float strength = bright.z > 0.0 ? round : at.y;
    color = vec4(light.rgb, light.a * strength * (2.0 - strength));
}
)";

constexpr char plainCorners[] = R"(
layout(location = 0) in vec3 place;
layout(location = 2) in vec3 x;
layout(location = 3) in vec3 y;
layout(location = 4) in vec3 z;
layout(location = 5) in vec3 origin;
uniform mat4 toPicture;
invariant gl_Position;
void main() {
    vec3 world = origin + x * place.x + y * place.y + z * place.z;
    gl_Position = toPicture * vec4(world, 1);
}
)";
constexpr char plainPixels[] = R"(
uniform vec4 plainColor;
out vec4 color;
void main() { color = plainColor; }
)";

/// One triangle around the whole picture, behind everything.
constexpr char skyCorners[] = R"(
uniform vec3 right, up, ahead;  // from the eye to the edges and the middle of what it sees
out vec3 way;
void main() {
    vec2 place = vec2(gl_VertexID == 2 ? 3 : -1, gl_VertexID == 1 ? 3 : -1);
    way = ahead + right * place.x + up * place.y;
    gl_Position = vec4(place, 1, 1);
})";
constexpr char skyPixels[] = R"(
in vec3 way;
uniform vec3 high, low;
uniform float gray;
out vec4 color;
void main() {
    vec3 seen = mix(low, high, smoothstep(0.0, 0.4, normalize(way).y));
    color = vec4(mix(seen, vec3(dot(seen, vec3(0.3, 0.6, 0.1))), gray), 1);
})";

void Set(GLuint program, const char* name, Vector3 value) {
    glUniform3f(glGetUniformLocation(program, name), value.x, value.y, value.z);
}
void Set(GLuint program, const char* name, Color value) { Set(program, name, Vector3{value.r, value.g, value.b}); }
void Set(GLuint program, const char* name, float value) { glUniform1f(glGetUniformLocation(program, name), value); }
void Set(GLuint program, const char* name, const Matrix& value) {
    glUniformMatrix4fv(glGetUniformLocation(program, name), 1, GL_FALSE, value.columns[0]);
}

// ---- from the world to a picture

/// The rows tell how x, y, z and 1, as seen from there, make the place in the picture.
Matrix Seen(Vector3 eye, Quaternion toEye, const float (&rows)[4][4]) {
    const Vector3 axes[]{toEye * Vector3{1, 0, 0}, toEye * Vector3{0, 1, 0}, toEye * Vector3{0, 0, 1}, toEye * -eye};
    Matrix matrix;
    for (int column = 0; column < 4; ++column) {
        const Vector3 axis = axes[column];
        for (int row = 0; row < 4; ++row) {
            const float(&r)[4] = rows[row];
            matrix.columns[column][row] = r[0] * axis.x + r[1] * axis.y + r[2] * axis.z + (column == 3 ? r[3] : 0);
        }
    }
    return matrix;
}

Matrix ToPicture(const SolidBatch::View& view) {
    const Quaternion toEye = view.rotation.Inverse();
    const Vector2 scale = view.scale, middle = view.middle;
    const float depth = view.farthest - view.nearest, sum = view.farthest + view.nearest;
    if (view.isFlat) {
        return Seen(
            view.eye, toEye,
            {{scale.x, 0, 0, middle.x}, {0, scale.y, 0, middle.y}, {0, 0, 2 / depth, -sum / depth}, {0, 0, 0, 1}});
    }
    return Seen(view.eye, toEye,
                {{scale.x, 0, middle.x, 0},
                 {0, scale.y, middle.y, 0},
                 {0, 0, sum / depth, -2 * view.farthest * view.nearest / depth},
                 {0, 0, 1, 0}});
}

// ---- the shapes

struct Corner {
    Vector3 place, normal;
};

/// Triangles share their corners, those from `first` on, since each costs time for each solid. What is the same all
/// over a triangle comes from its last corner; so that one has its normal, and nobody else's.
void AddTriangle(const std::array<Vector3, 3>& places, Vector3 normal, std::vector<Corner>& made, std::size_t first,
                 std::vector<GLushort>& triangles) {
    const auto find = [&](Vector3 place, auto isFit) {
        const auto fits = [&](const Corner& corner) { return corner.place == place && isFit(corner.normal); };
        return std::size_t(std::find_if(made.begin() + std::ptrdiff_t(first), made.end(), fits) - made.begin());
    };
    const auto take = [&](Vector3 place, auto isFit) {
        const std::size_t found = find(place, isFit);
        if (found == made.size()) made.push_back({place, {}});
        return found;
    };
    const auto hasIt = [&](Vector3 other) { return other == normal; };
    const auto isFree = [&](Vector3 other) { return other == normal || other == Vector3(); };
    int last = 2;
    for (int i = 0; i < 3; ++i) {
        if (find(places[std::size_t(i)], hasIt) != made.size()) last = i;
    }
    const std::size_t end = take(places[std::size_t(last)], isFree);
    made[end].normal = normal;
    for (const int next : {1, 2}) {
        triangles.push_back(GLushort(take(places[std::size_t(last + next) % 3], [](Vector3) { return true; })));
    }
    triangles.push_back(GLushort(end));
}

}  // namespace

// ---- what is made once

SolidBatch::SolidBatch()
    : litBySun(MakeProgram(litCorners, litPixels)),
      litByLamps(MakeProgram(litCorners, (std::string("#define LAMPS\n") + litPixels).c_str())),
      shining(MakeProgram(shiningCorners, shiningPixels)),
      plain(MakeProgram(plainCorners, plainPixels)),
      sky(MakeProgram(skyCorners, skyPixels)) {
    glGenVertexArrays(1, &noArray);
    MakeShapes();
    MakeShadowMap();
}

SolidBatch::~SolidBatch() {
    glDeleteFramebuffers(1, &shadowTarget);
    glDeleteTextures(1, &shadowMap);
    for (const GLuint* buffer : {&corners, &order, &solids}) glDeleteBuffers(1, buffer);
    for (const GLuint* made : {&array, &noArray}) glDeleteVertexArrays(1, made);
    for (const GLuint program : {litBySun, litByLamps, shining, plain, sky}) glDeleteProgram(program);
}

void SolidBatch::MakeShapes() {
    std::vector<Corner> made;
    std::vector<GLushort> triangles;
    for (const auto& [name, mesh] : Meshes()) {
        Shape& shape = shapes[name];
        shape.start = triangles.size();
        const std::size_t first = made.size();
        for (const auto& triangle : mesh.triangles) {
            Vector3 normal = Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]).Normalized();
            if (normal == Vector3()) continue;
            // What shines has no need of it.
            if (const auto& light = mesh.brightness) normal = {light->middle, light->rise, light->fall};
            AddTriangle(triangle, normal, made, first, triangles);
            for (const Vector3& place : triangle) {
                const Vector3 half = shape.half;
                shape.half = {std::max(half.x, std::abs(place.x)), std::max(half.y, std::abs(place.y)),
                              std::max(half.z, std::abs(place.z))};
            }
        }
        shape.corners = GLsizei(triangles.size() - shape.start);
    }
    glGenVertexArrays(1, &array);
    glBindVertexArray(array);
    for (GLuint* buffer : {&corners, &order, &solids}) glGenBuffers(1, buffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, order);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles.size() * sizeof(GLushort)), triangles.data(),
                 GL_STATIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(made.size() * sizeof(Corner)), made.data(), GL_STATIC_DRAW);
    for (const GLuint part : {0, 1}) {
        glVertexAttribPointer(part, 3, GL_FLOAT, GL_FALSE, sizeof(Corner),
                              reinterpret_cast<void*>(part * sizeof(Vector3)));
    }
    for (GLuint part = 0; part < 9; ++part) {
        glEnableVertexAttribArray(part);
        glVertexAttribDivisor(part, part < 2 ? 0 : 1);
    }
}

void SolidBatch::MakeShadowMap() {
    GLint before = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
    glGenTextures(1, &shadowMap);
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, shadowSide, shadowSide, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    constexpr float noShadow[]{1, 1, 1, 1};
    glTexParameterfv(GL_TEXTURE_2D, GL_TEXTURE_BORDER_COLOR, noShadow);
    for (const auto& [what, value] : {std::pair(GL_TEXTURE_MIN_FILTER, GL_LINEAR),
                                      {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                                      {GL_TEXTURE_WRAP_S, GL_CLAMP_TO_BORDER},
                                      {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_BORDER},
                                      {GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE}}) {
        glTexParameteri(GL_TEXTURE_2D, GLenum(what), value);
    }
    glGenFramebuffers(1, &shadowTarget);
    glBindFramebuffer(GL_FRAMEBUFFER, shadowTarget);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, shadowMap, 0);
    glDrawBuffer(GL_NONE);
    glReadBuffer(GL_NONE);
    CheckFrameBuffer();
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
}

// ---- what is to be seen

void SolidBatch::Begin(const View& newView) {
    for (auto& [name, shape] : shapes) {
        for (std::vector<Solid>& some : shape.solids) some.clear();
    }
    view = newView;
    view.lamps.resize(std::min(view.lamps.size(), mostLamps));
    toPicture = ToPicture(view);
    lampsInPicture = ~0u;
    if (view.isFlat) {
        toShadow = {{{}, {}, {}, {4, 4, 0, 1}}};  // outside the map, where no shadow is
        return;
    }
    const Vector3 ahead = view.rotation * Vector3{0, 0, 1};
    const auto side = [&](Vector3 out, float distance = 0) {
        out = (view.rotation * out).Normalized();
        return Side{out, Dot(out, view.eye) + distance};
    };
    const Vector2 scale = view.scale;
    sides = {side({scale.x, 0, -1}),  side({-scale.x, 0, -1}),         side({0, scale.y, -1}),
             side({0, -scale.y, -1}), side({0, 0, -1}, -view.nearest), side({0, 0, 1}, view.farthest)};
    lampsInPicture = 0;
    for (std::size_t i = 0; i < view.lamps.size(); ++i) {
        if (IsInPicture(view.lamps[i].place, view.lamps[i].range)) lampsInPicture |= 1u << i;
    }

    const Quaternion bySun = Quaternion::Look(-view.sun).Inverse();
    Vector3 shadowMiddle = bySun * (view.eye + Vector3{ahead.x, 0, ahead.z}.Normalized() * shadowAhead);
    // In whole pixels, so that the edges of shadows keep still while the eye moves.
    const float pixel = 2 * shadowReach / float(shadowSide);
    shadowMiddle.x = std::round(shadowMiddle.x / pixel) * pixel;
    shadowMiddle.y = std::round(shadowMiddle.y / pixel) * pixel;
    constexpr float wide = 1 / shadowReach, deep = 1.f / 100;
    toShadow =
        Seen(bySun.Inverse() * shadowMiddle, bySun, {{wide, 0, 0, 0}, {0, wide, 0, 0}, {0, 0, deep, 0}, {0, 0, 0, 1}});
}

bool SolidBatch::IsInPicture(Vector3 place, float radius, Vector3 way) const {
    return std::ranges::none_of(sides, [&](const Side& side) {
        return Dot(side.out, place) + std::min(Dot(side.out, way), 0.f) > side.distance + radius;
    });
}

bool SolidBatch::IsInShadowMap(Vector3 place, float radius) const {
    const auto at = [&](int row) {
        const auto& c = toShadow.columns;
        return c[0][row] * place.x + c[1][row] * place.y + c[2][row] * place.z + c[3][row];
    };
    return std::max(std::abs(at(0)), std::abs(at(1))) < 1 + radius / shadowReach;
}

void SolidBatch::Add(Kind kind, const std::string& name, const Solid& solid) {
    const auto found = shapes.find(name);
    Shape& shape = found == shapes.end() ? shapes.at("box") : found->second;
    if (!view.isFlat) {
        const Vector3 x = solid.x * shape.half.x, y = solid.y * shape.half.y, z = solid.z * shape.half.z;
        const float radius = std::sqrt(Dot(x, x) + Dot(y, y) + Dot(z, z));
        const bool throwsShadow = kind <= Kind::Body && shape.half.y > 0 && IsInShadowMap(solid.origin, radius);
        if (!IsInPicture(solid.origin, radius)) {
            if (!throwsShadow || !IsInPicture(solid.origin, radius, -view.sun * shadowLength)) return;
            kind = Kind::Shadow;
        } else if (kind == Kind::Body && !throwsShadow) {
            kind = Kind::Shadowless;
        }
    }
    shape.solids[std::size_t(kind)].push_back(solid);
    shape.solids[std::size_t(kind)].back().lamps &= lampsInPicture;
}

// ---- the picture

/// So no pixel is coloured for what they hide.
void SolidBatch::AddNearestFirst(const std::vector<Solid>& some) {
    std::vector<std::pair<float, const Solid*>> byDistance;
    for (const Solid& solid : some) byDistance.emplace_back(Distance(solid.origin, view.eye), &solid);
    std::ranges::sort(byDistance);
    for (const auto& [distance, solid] : byDistance) all.push_back(*solid);
}

void SolidBatch::HandOver() {
    all.clear();
    for (auto& [name, shape] : shapes) {
        for (std::size_t kind = 0; kind < kinds; ++kind) {
            const std::vector<Solid>& some = shape.solids[kind];
            shape.starts[kind] = all.size();
            if (kind < std::size_t(Kind::Fading))
                AddNearestFirst(some);
            else
                all.insert(all.end(), some.begin(), some.end());
        }
        shape.starts[kinds] = all.size();
    }
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, solids);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(all.size() * sizeof(Solid)), all.data(), GL_STREAM_DRAW);
}

void SolidBatch::DrawKinds(Kind first, Kind last) {
    for (const auto& [name, shape] : shapes) {
        const std::size_t start = shape.starts[std::size_t(first)], end = shape.starts[std::size_t(last) + 1];
        if (start == end) continue;
        const auto at = [&](std::size_t place) { return reinterpret_cast<void*>(start * sizeof(Solid) + place); };
        for (GLuint axis = 0; axis < 4; ++axis) {
            glVertexAttribPointer(2 + axis, 3, GL_FLOAT, GL_FALSE, sizeof(Solid), at(axis * sizeof(Vector3)));
        }
        glVertexAttribPointer(6, 4, GL_FLOAT, GL_FALSE, sizeof(Solid), at(offsetof(Solid, color)));
        glVertexAttribPointer(7, 1, GL_FLOAT, GL_FALSE, sizeof(Solid), at(offsetof(Solid, glow)));
        glVertexAttribIPointer(8, 1, GL_UNSIGNED_INT, sizeof(Solid), at(offsetof(Solid, lamps)));
        glDrawElementsInstanced(GL_TRIANGLES, shape.corners, GL_UNSIGNED_SHORT,
                                reinterpret_cast<void*>(shape.start * sizeof(GLushort)), GLsizei(end - start));
    }
}

void SolidBatch::DrawShadows() {
    GLint target = 0, area[4];
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    glGetIntegerv(GL_VIEWPORT, area);
    glBindFramebuffer(GL_FRAMEBUFFER, shadowTarget);
    glViewport(0, 0, shadowSide, shadowSide);
    glClear(GL_DEPTH_BUFFER_BIT);
    glUseProgram(plain);
    Set(plain, "toPicture", toShadow);
    glEnable(GL_POLYGON_OFFSET_FILL);  // what lies in the sun throws no shadow on itself
    glPolygonOffset(2, 4);
    DrawKinds(Kind::Shadow, Kind::Body);
    glDisable(GL_POLYGON_OFFSET_FILL);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target));
    glViewport(area[0], area[1], area[2], area[3]);
}

/// First where the other bodies hide them, then where they don't; so none is hidden by its own limbs.
void SolidBatch::DrawOutlined() {
    glUseProgram(plain);
    Set(plain, "toPicture", toPicture);
    glUniform4f(glGetUniformLocation(plain, "plainColor"), view.outline.r, view.outline.g, view.outline.b,
                view.outline.a);
    glDepthFunc(GL_GREATER);
    glDepthMask(GL_FALSE);
    // Only once in each place, so that limbs one behind the other are no brighter than one.
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, 0, 1);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    glEnable(GL_BLEND);
    DrawKinds(Kind::Outlined, Kind::Outlined);
    glDisable(GL_BLEND);
    glDisable(GL_STENCIL_TEST);
    glDepthMask(GL_TRUE);
    glDepthFunc(GL_LESS);
    glUseProgram(lit);
    DrawKinds(Kind::Outlined, Kind::Outlined);
}

void SolidBatch::DrawSky() {
    glUseProgram(sky);
    Set(sky, "right", view.rotation * Vector3{1 / view.scale.x, 0, 0});
    Set(sky, "up", view.rotation * Vector3{0, 1 / view.scale.y, 0});
    Set(sky, "ahead", view.rotation * Vector3{0, 0, 1});
    Set(sky, "high", view.day.sky);
    Set(sky, "low", view.day.haze);
    Set(sky, "gray", view.isGray ? 1.f : 0);
    glBindVertexArray(noArray);
    glDepthFunc(GL_LEQUAL);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glDepthFunc(GL_LESS);
    glBindVertexArray(array);
}

/// Only the outside shows: first how near it is, then its colours.
void SolidBatch::DrawFading() {
    glDepthFunc(GL_LEQUAL);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glUseProgram(plain);
    DrawKinds(Kind::Fading, Kind::Fading);
    glUseProgram(lit);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glEnable(GL_BLEND);
    DrawKinds(Kind::Fading, Kind::Fading);
    glDepthFunc(GL_LESS);
}

/// Nothing is nearer there.
void SolidBatch::HideAll(Rect place) {
    const int left = int(std::ceil(place.x)), low = int(std::ceil(place.y));
    const int width = int(place.x + place.width) - left, height = int(place.y + place.height) - low;
    if (width <= 0 || height <= 0) return;
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, low, width, height);
    glClearDepth(0);
    glClear(GL_DEPTH_BUFFER_BIT);
    glClearDepth(1);
    glDisable(GL_SCISSOR_TEST);
}

void SolidBatch::Draw() {
    HandOver();
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    glDisable(GL_BLEND);
    if (!view.isFlat) DrawShadows();
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    HideAll(view.hidden);

    lit = view.lamps.empty() || !lampsInPicture ? litBySun : litByLamps;
    glUseProgram(lit);
    Set(lit, "toPicture", toPicture);
    Set(lit, "toShadow", toShadow);
    Set(lit, "sun", view.sun);
    Set(lit, "sunlight", view.day.sun);
    Set(lit, "shade", view.day.shade);
    Set(lit, "haze", view.day.haze);
    Set(lit, "gray", view.isGray ? 1.f : 0);
    for (std::size_t i = 0; i < view.lamps.size(); ++i) {
        const auto& [place, range, color, layers] = view.lamps[i];
        glUniform4f(glGetUniformLocation(lit, fmt::format("lampPlaces[{}]", i).c_str()), place.x, place.y, place.z,
                    range);
        Set(lit, fmt::format("lampColors[{}]", i).c_str(), color);
    }
    DrawKinds(Kind::Body, Kind::Shadowless);
    DrawOutlined();
    if (!view.isFlat) DrawSky();
    DrawFading();

    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    glUseProgram(shining);
    Set(shining, "toPicture", toPicture);
    Set(shining, "haze", view.day.haze);
    Set(shining, "gray", view.isGray ? 1.f : 0);
    DrawKinds(Kind::Light, Kind::Light);
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
}

}  // namespace engine
