#include "console/StripSheet.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/OpenGl.h"
#include "engine/Renderer.h"
#include "engine/ScenePainter.h"
#include "engine/World.h"

using engine::Ref;
using engine::Vector3;

StripSheet::StripSheet(std::filesystem::path folder, std::string name)
    : folder(std::move(folder)), name(std::move(name)), canvas(moments * side, moments * side) {
    canvas.Clear({});
}

Ref<engine::Camera> StripSheet::Stage(Vector3 middle, float high, float distance) {
    const Ref<engine::Renderer> ground = engine::CreateNode("ground")->Add<engine::Renderer>();
    ground->node.localPosition.y = -0.5f;
    ground->size = {80, 1, 80};
    ground->color = {0.72f, 0.63f, 0.45f};
    const Ref<engine::Camera> eye = engine::CreateNode("eye")->Add<engine::Camera>();
    const engine::Quaternion rotation = engine::Quaternion::Euler({35, 0, 0});
    eye->node.SetPosition(middle - rotation * Vector3{0, 0, distance});
    eye->node.SetRotation(rotation);
    eye->fieldOfView = 2 * std::atan(high / 2 / distance) * engine::degreesPerRadian;
    return eye;
}

void StripSheet::Draw(const engine::Camera& eye) {
    canvas.Solids();  // ends what was drawn before
    glViewport(moment++ * side, (moments - 1 - line) * side, side, side);
    engine::PaintScene(canvas, eye);
    glViewport(0, 0, moments * side, moments * side);
}

bool StripSheet::EndLine(const std::string& text) {
    canvas.Text({8, float((moments - line) * side - 24)}, text, 18, {0.1f, 0.1f, 0.15f});
    moment = 0;
    return ++line < moments || Save();
}

bool StripSheet::Save() {
    if (line == 0) return true;
    const bool isSaved = canvas.SavePicture(folder / fmt::format("{}-{:02}.png", name, ++sheet));
    canvas.Clear({});
    line = 0;
    return isSaved;
}
