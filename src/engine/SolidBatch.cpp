#include "engine/SolidBatch.h"

#include "engine/Solids.h"

namespace engine {
namespace {

constexpr int shadowSide = 2048;    // pixels
constexpr float shadowReach = 32;   // units from its middle to each side
constexpr float shadowMiddle = 24;  // units before the eye

constexpr char forCorners[] = R"(
layout(location = 0) in vec3 place;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec3 x;
layout(location = 3) in vec3 y;
layout(location = 4) in vec3 z;
layout(location = 5) in vec3 origin;
layout(location = 6) in vec4 color;
layout(location = 7) in vec4 light;
uniform mat4 toPicture, toShadow;
uniform vec3 sun;
flat out vec4 inShade;
flat out vec3 fromSun;
out vec3 shadowPlace;
void main() {
    vec3 world = origin + x * place.x + y * place.y + z * place.z;
    vec3 up = normalize(cross(y, z) * normal.x + cross(z, x) * normal.y + cross(x, y) * normal.z);
    float facing = dot(up, sun);
    vec3 sky = vec3(0.56, 0.58, 0.66) * (0.8 + 0.2 * up.y);
    vec3 warm = vec3(0.66, 0.60, 0.48) * max((facing + 0.35) / 1.35, 0.0);
    float shaded = clamp(facing * 4.0, 0.0, 1.0);  // what turns away from the sun has no need of a shadow
    inShade = vec4(color.rgb * (light.rgb + light.a * (sky + warm * (1.0 - shaded))), color.a);
    fromSun = color.rgb * light.a * warm * shaded;
    gl_Position = toPicture * vec4(world, 1);
    shadowPlace = (toShadow * vec4(world + up * 0.05, 1)).xyz * 0.5 + 0.5;
})";
constexpr char forPixels[] = R"(
flat in vec4 inShade;
flat in vec3 fromSun;
in vec3 shadowPlace;
uniform sampler2DShadow shadows;
uniform vec3 haze;
uniform float gray;
out vec4 color;
void main() {
    vec3 lit = inShade.rgb + fromSun * texture(shadows, shadowPlace);
    float distance = 1.0 / gl_FragCoord.w;
    lit = mix(lit, haze, clamp((distance - 25.0) / 90.0, 0.0, 0.7));
    color = vec4(mix(lit, vec3(dot(lit, vec3(0.3, 0.6, 0.1))), gray), inShade.a);
})";
constexpr char forShadowCorners[] = R"(
layout(location = 0) in vec3 place;
layout(location = 2) in vec3 x;
layout(location = 3) in vec3 y;
layout(location = 4) in vec3 z;
layout(location = 5) in vec3 origin;
uniform mat4 toShadow;
void main() { gl_Position = toShadow * vec4(origin + x * place.x + y * place.y + z * place.z, 1); }
)";
constexpr char forShadowPixels[] = "void main() {}";

/// Column by column, as OpenGL takes it. `w` is what the others are divided by.
struct Matrix {
    float columns[4][4];

    static Matrix Of(Vector3 eye, Quaternion turn, const float (&rows)[4][4]) {
        const Vector3 axes[]{turn * Vector3{1, 0, 0}, turn * Vector3{0, 1, 0}, turn * Vector3{0, 0, 1}, turn * -eye};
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
};

Matrix ToPicture(const SolidBatch::View& view) {
    const Vector2 scale = view.scale, middle = view.middle;
    const float depth = view.farthest - view.nearest, sum = view.farthest + view.nearest;
    if (view.isFlat) {
        return Matrix::Of(
            view.eye, view.turn,
            {{scale.x, 0, 0, middle.x}, {0, scale.y, 0, middle.y}, {0, 0, 2 / depth, -sum / depth}, {0, 0, 0, 1}});
    }
    return Matrix::Of(view.eye, view.turn,
                      {{scale.x, 0, middle.x, 0},
                       {0, scale.y, middle.y, 0},
                       {0, 0, sum / depth, -2 * view.farthest * view.nearest / depth},
                       {0, 0, 1, 0}});
}

/// What the sun sees of the place before the eye.
Matrix ToShadow(const SolidBatch::View& view, Vector3 forward, Vector3 sun) {
    const Quaternion turn = Quaternion::Look(-sun).Inverse();
    // In whole pixels of the map, so that the edges keep still while the eye moves.
    Vector3 middle = turn * (view.eye + forward * shadowMiddle);
    constexpr float pixel = 2 * shadowReach / shadowSide;
    middle = {std::round(middle.x / pixel) * pixel, std::round(middle.y / pixel) * pixel, middle.z};
    constexpr float scale = 1 / shadowReach, depth = 1.f / 100;
    return Matrix::Of(turn.Inverse() * middle, turn,
                      {{scale, 0, 0, 0}, {0, scale, 0, 0}, {0, 0, depth, 0}, {0, 0, 0, 1}});
}

}  // namespace

SolidBatch::SolidBatch() {
    program = MakeProgram(forCorners, forPixels);
    shadowProgram = MakeProgram(forShadowCorners, forShadowPixels);
    glGenVertexArrays(1, &array);
    glBindVertexArray(array);
    glGenBuffers(1, &corners);
    glGenBuffers(1, &solids);

    struct Corner {
        Vector3 place, normal;
    };
    std::vector<Corner> all;
    for (const auto& [name, mesh] : Meshes()) {
        Shape& shape = shapes[name];
        shape.first = GLint(all.size());
        for (const auto& [a, b, c] : mesh.triangles) {
            const Vector3 normal = Cross(b - a, c - a).Normalized();
            if (normal == Vector3()) continue;
            for (const Vector3& place : {a, b, c}) all.push_back({place, normal});
        }
        shape.corners = GLsizei(all.size()) - shape.first;
    }
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(all.size() * sizeof all[0]), all.data(), GL_STATIC_DRAW);
    for (const GLuint part : {0, 1}) {
        glEnableVertexAttribArray(part);
        glVertexAttribPointer(part, 3, GL_FLOAT, GL_FALSE, sizeof all[0],
                              reinterpret_cast<void*>(part * sizeof(Vector3)));
    }
    for (GLuint part = 2; part < 8; ++part) {
        glEnableVertexAttribArray(part);
        glVertexAttribDivisor(part, 1);
    }

    glGenTextures(1, &shadowMap);
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, shadowSide, shadowSide, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    constexpr float lit[]{1, 1, 1, 1};
    glTexParameterfv(GL_TEXTURE_2D, GL_TEXTURE_BORDER_COLOR, lit);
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
}

SolidBatch::~SolidBatch() {
    glDeleteFramebuffers(1, &shadowTarget);
    glDeleteTextures(1, &shadowMap);
    glDeleteBuffers(1, &corners);
    glDeleteBuffers(1, &solids);
    glDeleteVertexArrays(1, &array);
    glDeleteProgram(program);
    glDeleteProgram(shadowProgram);
}

void SolidBatch::Add(const std::string& name, const Solid& solid) {
    const auto found = shapes.find(name);
    Shape& shape = found == shapes.end() ? shapes.at("box") : found->second;
    (solid.light.a == 0 ? shape.glow : solid.color.a < 1 ? shape.clear : shape.solid).push_back(solid);
}

void SolidBatch::DrawAll(std::vector<Solid> Shape::*which) {
    glBindBuffer(GL_ARRAY_BUFFER, solids);
    std::vector<Solid> all;
    for (const auto& [name, shape] : shapes) all.insert(all.end(), (shape.*which).begin(), (shape.*which).end());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(all.size() * sizeof(Solid)), all.data(), GL_STREAM_DRAW);
    std::size_t at = 0;
    for (const auto& [name, shape] : shapes) {
        const std::size_t count = (shape.*which).size();
        if (count == 0) continue;
        for (GLuint part = 0; part < 6; ++part) {
            const std::size_t place =
                part < 4 ? part * sizeof(Vector3) : offsetof(Solid, color) + (part - 4) * sizeof(Color);
            glVertexAttribPointer(part + 2, part < 4 ? 3 : 4, GL_FLOAT, GL_FALSE, sizeof(Solid),
                                  reinterpret_cast<void*>(at * sizeof(Solid) + place));
        }
        glDrawArraysInstanced(GL_TRIANGLES, shape.first, shape.corners, GLsizei(count));
        at += count;
    }
}

void SolidBatch::Draw(const View& view) {
    const Vector3 ahead = view.turn.Inverse() * Vector3{0, 0, 1};
    const Vector3 forward = Vector3{ahead.x, 0, ahead.z}.Normalized();
    // Always from over the viewer's right shoulder.
    const Vector3 sun = Quaternion::Look(forward) * Vector3{0.55f, 0.9f, -0.55f}.Normalized();
    constexpr Matrix beside{{{}, {}, {}, {4, 4, 0, 0}}};  // where no shadow is
    const Matrix toPicture = ToPicture(view), toShadow = view.isFlat ? beside : ToShadow(view, forward, sun);

    glBindVertexArray(array);
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    glDisable(GL_BLEND);
    if (!view.isFlat) {
        GLint target = 0, area[4];
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
        glGetIntegerv(GL_VIEWPORT, area);
        glBindFramebuffer(GL_FRAMEBUFFER, shadowTarget);
        glViewport(0, 0, shadowSide, shadowSide);
        glClear(GL_DEPTH_BUFFER_BIT);
        glUseProgram(shadowProgram);
        glUniformMatrix4fv(glGetUniformLocation(shadowProgram, "toShadow"), 1, GL_FALSE, toShadow.columns[0]);
        DrawAll(&Shape::solid);
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target));
        glViewport(area[0], area[1], area[2], area[3]);
    }

    glUseProgram(program);
    const auto place = [&](const char* name) { return glGetUniformLocation(program, name); };
    glUniformMatrix4fv(place("toPicture"), 1, GL_FALSE, toPicture.columns[0]);
    glUniformMatrix4fv(place("toShadow"), 1, GL_FALSE, toShadow.columns[0]);
    glUniform3f(place("sun"), sun.x, sun.y, sun.z);
    glUniform3f(place("haze"), view.haze.r, view.haze.g, view.haze.b);
    glUniform1f(place("gray"), view.isGray ? 1 : 0);
    glClear(GL_DEPTH_BUFFER_BIT);
    DrawAll(&Shape::solid);

    // A fading body shows only its outside: first how near it is, then its colours.
    glDepthFunc(GL_LEQUAL);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    DrawAll(&Shape::clear);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glEnable(GL_BLEND);
    DrawAll(&Shape::clear);
    glDepthFunc(GL_LESS);
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    DrawAll(&Shape::glow);
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    for (auto& [name, shape] : shapes) shape.solid.clear(), shape.clear.clear(), shape.glow.clear();
}

}  // namespace engine
