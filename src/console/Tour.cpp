#include "console/Tour.h"

#include <fmt/ranges.h>
#include <unistd.h>

#include <ctime>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <thread>

#include "actors/Npc.h"
#include "console/Gallery.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/typeParser.h"
#include "engine/Camera.h"
#include "engine/Collider.h"
#include "engine/Layers.h"
#include "engine/Log.h"
#include "engine/Physics.h"
#include "engine/Preferences.h"
#include "engine/ReplaceFile.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/Connection.h"
#include "protocol/signin.h"
#include "scene/Data_Body.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/Markup.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIWidget.h"
#include "ui/hud/NewGuide_One.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr int dragSteps = 10;

Ref<Node> FindScreen(const std::string& layout) {
    for (const char* parent : {"UIParent/", ""}) {
        if (const Ref<Node> root = engine::FindNode(parent + layout + "(Clone)")) return root;
    }
    return {};
}

/// Where a tour leaves word for the server, when another player plays, too.
std::string SharedFolder() { return GameConfig::Get("steering"); }

/// The node of that name in the open screen of that layout, or at a path in it.
Ref<Node> FindIn(const std::string& screen, const std::string& name) {
    const Ref<Node> root = FindScreen(screen);
    const Ref<engine::Behaviour> code = root ? root->Get<engine::Behaviour>() : nullptr;
    if (!root || (code && !code->HadFirstFrame())) return {};
    const std::size_t slash = name.find('/');
    const Ref<Node> found = root->Find(name.substr(0, slash));
    if (!found || slash == name.npos) return found;
    const Ref<Node> below = found->At(name.substr(slash + 1));
    return below && below->IsActiveInScene() ? below : nullptr;
}

std::string TextOf(const Node& node) {
    const Ref<UILabel> label = node.GetBelow<UILabel>();
    return label ? WithoutMarks(label->text) : std::string();
}

/// What a person could read and touch, screen by screen.
void PrintScreen(const Node& node, const std::string& path = {}) {
    for (const Ref<Node>& child : node.Children()) {
        if (!child->IsActive()) continue;
        const std::string place = path + "/" + child->name;
        const Ref<UILabel> label = child->Get<UILabel>();
        const Ref<engine::Collider> collider = child->Get<engine::Collider>();
        const bool isButton = collider && collider->IsActive() && child->Get<UIWidget>();
        if (isButton || (label && !label->text.empty())) {
            std::cout << (isButton ? "  [" : "   ") << place.substr(1) << (isButton ? "] " : "  ") << TextOf(*child)
                      << "\n";
        }
        PrintScreen(*child, place);
    }
}

/// A step names a key by one word, and of those that are there twice it means the left one.
std::string KeyOf(const std::string& word) {
    const bool isTwice = word == "Shift" || word == "Ctrl" || word == "Alt";
    return isTwice ? "Left " + word : word;
}

/// Where a fight stands.
void PrintFighters() {
    for (const Ref<Data_Body>& body : engine::TheWorld().Scene().GetAllBelow<Data_Body>()) {
        const Vector3 place = body->node.Position();
        std::cout << fmt::format("{} at {:.1f} {:.1f} with a life of {} from {}\n", body->node.name, place.x, place.z,
                                 body->HP(), body->HPMax());
    }
}

}  // namespace

/// How many words a step takes; the last one may hold blanks. `begin` is tried in every frame until it is true.
struct Tour::Kind {
    std::size_t least, most;
    bool (*begin)(Tour& tour, const Step& step);
};

const Tour::Kind* Tour::KindOf(const std::string& command) {
    constexpr auto touch = [](Tour& tour, const Step& step) { return tour.Touch(step.Word(0), step.Word(1)); };
    static const std::unordered_map<std::string_view, Kind> kinds{
        {"enter", {0, 2, [](Tour& tour, const Step& step) { return tour.Enter(step.Word(0), step.Word(1)); }}},
        {"tutorial", {0, 0, [](Tour& tour, const Step&) { return tour.hasTutorial = true; }}},
        {"give", {1, 1, [](Tour& tour, const Step& step) { return tour.Give(step.Word(0)); }}},
        {"clock", {1, 1, [](Tour& tour, const Step& step) { return tour.SetClock(step.Word(0)); }}},
        {"trouble", {1, 1, [](Tour&, const Step& step) { return Steer("trouble.txt", step.Word(0)); }}},
        {"payment", {1, 1, [](Tour&, const Step& step) { return Steer("payment.txt", step.Word(0)); }}},
        {"meet", {1, 1, [](Tour&, const Step& step) { return Meet(step.Word(0)); }}},
        {"wait", {2, 2, [](Tour&, const Step& step) { return bool(FindIn(step.Word(0), step.Word(1))); }}},
        {"gone", {2, 2, [](Tour&, const Step& step) { return !FindIn(step.Word(0), step.Word(1)); }}},
        {"check",
         {3, 3,
          [](Tour&, const Step& step) {
              const Ref<Node> node = FindIn(step.Word(0), step.Word(1));
              std::string text = node ? "= " + TextOf(*node) : "";
              for (std::size_t end; (end = text.find('\n')) != text.npos;) text.replace(end, 1, "\\n");
              return text == step.Word(2);
          }}},
        {"event", {1, 1, [](Tour& tour, const Step& step) { return tour.HasCome(step.Word(0)); }}},
        {"log", {1, 1, [](Tour& tour, const Step& step) { return tour.WasLogged(step.Word(0)); }}},
        {"click", {2, 2, touch}},
        {"hold", {3, 3, touch}},
        {"drag", {3, 3, touch}},
        {"type",
         {1, 1,
          [](Tour& tour, const Step& step) {
              std::string text = step.Word(0);
              if (text.ends_with("\\n")) text.replace(text.size() - 2, 2, "\n");
              tour.input->Type(text);
              return true;
          }}},
        {"key",
         {2, 3,
          [](Tour& tour, const Step& step) {
              tour.input->PressKey(KeyOf(step.Word(0)));
              return true;
          }}},
        {"walk", {2, 2, [](Tour& tour, const Step& step) { return tour.Walk(step.Number(0), step.Number(1)); }}},
        {"steer",
         {2, 2,
          [](Tour& tour, const Step& step) {
              return tour.fighter.SteerTo({step.Number(0), 0, step.Number(1)});
          }}},
        {"defeat",
         {2, 2,
          [](Tour& tour, const Step& step) {
              if (tour.isFirstTry) tour.fighter.Choose({step.Number(0), 0, step.Number(1)});
              return tour.fighter.Strike();
          }}},
        {"fight", {2, 2, [](Tour& tour, const Step& step) { return tour.Fight(step.Word(0), step.Word(1)); }}},
        {"near", {2, 2, [](Tour& tour, const Step& step) { return tour.IsNear(step.Word(0), step.Number(1)); }}},
        {"away", {2, 2, [](Tour& tour, const Step& step) { return !tour.IsNear(step.Word(0), step.Number(1)); }}},
        {"later",
         {1, 1,
          [](Tour&, const Step& step) {
              engine::Time().realTime += step.Number(0);
              return true;
          }}},
        {"time",
         {1, 1,
          [](Tour& tour, const Step& step) {
              const auto last = std::exchange(tour.timedAt, std::chrono::steady_clock::now());
              const auto passed = std::chrono::duration_cast<std::chrono::milliseconds>(tour.timedAt - last);
              const int now = engine::Time().frame, frames = now - std::exchange(tour.timedFrame, now);
              std::cout << fmt::format("{}: {} ms, {} frames\n", step.Word(0), passed.count(), frames);
              return true;
          }}},
        {"open",
         {1, 1,
          [](Tour&, const Step& step) {
              const std::optional<int> kind = typeParser::Parse<int>(step.Word(0));
              return bool(kind ? Factory_UI::CreateUI(*kind) : ShowLayout(step.Word(0)));
          }}},
        {"picture",
         {1, 1,
          [](Tour& tour, const Step& step) {
              tour.savePicture(step.Word(0));
              return true;
          }}},
        {"slowly",
         {0, 0,
          [](Tour& tour, const Step&) {
              tour.isSlow = true;
              return true;
          }}},
        {"print",
         {0, 0,
          [](Tour&, const Step&) {
              PrintFighters();
              PrintScreen(engine::TheWorld().Scene());
              return true;
          }}},
        {"avatar",
         {0, 0,
          [](Tour& tour, const Step&) {
              tour.PrintAvatar();
              return true;
          }}},
    };
    const auto found = kinds.find(command);
    return found == kinds.end() ? nullptr : &found->second;
}

float Tour::Step::Number(std::size_t index) const { return typeParser::floatParse(Word(index)); }

void Tour::Play(const std::filesystem::path& file, engine::Input& from,
                std::function<void(const std::filesystem::path&)> save) {
    input = &from;
    savePicture = std::move(save);
    EventListener::Instance().RegistEventListener(EventDefs::CreateAvatarSuc, *this, &Tour::SkipTutorial);
    if (file == "-") {
        playing = StartRoutine(&Tour::PlayInput);
    } else if (Read(file)) {
        playing = StartRoutine(&Tour::PlaySteps);
    } else {
        state = State::Failed;
    }
}

bool Tour::Read(const std::filesystem::path& file) {
    std::ifstream stream(file);
    std::string text;
    for (int line = 1; std::getline(stream, text); ++line) {
        std::istringstream words(text);
        std::string first;
        if (!(words >> first) || first[0] == '#') continue;
        if (first == "expect" && std::getline(words >> std::ws, text)) {
            expectedErrors.push_back(text);
            continue;
        }
        steps.push_back(ReadStep(text, line));
        if (!steps.back().kind) {
            engine::log::Error("{}:{}: no step of a tour: {}", file.string(), line, text);
            return false;
        }
    }
    if (steps.empty()) engine::log::Error("there is no tour {}", file.string());
    return !steps.empty();
}

Tour::Step Tour::ReadStep(const std::string& text, int line) {
    std::istringstream words(text);
    Step step{line, {}, {}, nullptr};
    words >> step.command;
    const Kind* const kind = KindOf(step.command);
    const std::size_t single = kind && kind->most > 0 ? kind->most - 1 : 0;
    for (std::string word; step.words.size() < single && words >> word;) step.words.push_back(word);
    if (std::string rest; std::getline(words >> std::ws, rest)) step.words.push_back(rest);
    if (kind && step.words.size() >= kind->least && step.words.size() <= kind->most) step.kind = kind;
    return step;
}

void Tour::PerFrame() {
    const auto due = lastFrame + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                                     std::chrono::duration<double>(engine::Time().realDelta));
    if (isSlow) std::this_thread::sleep_until(due);
    lastFrame = std::chrono::steady_clock::now();
}

Tour::State Tour::Result() const {
    // An exception, too, ends the tour.
    return state == State::Running && playing && playing->IsOver() ? State::Failed : state;
}

engine::Routine Tour::PlaySteps() {
    for (const Step& step : steps) {
        co_await StartRoutine(&Tour::PlayStep, step);
        if (fault.empty()) continue;
        state = State::Failed;
        engine::log::Error("the tour failed in line {}: {} {}", step.line, step.command, fault);
        PrintFighters();
        PrintScreen(engine::TheWorld().Scene());
        co_return;
    }
    state = State::Passed;
}

engine::Routine Tour::PlayStep(const Step& step) {
    GiveTime();
    isFirstTry = true;
    while (!step.kind->begin(*this, step)) {
        isFirstTry = false;
        // Players who wait for each other go by the same clock, which is that on the wall.
        if (!SharedFolder().empty()) std::this_thread::sleep_for(std::chrono::milliseconds(20));
        if (HasFailed(step, false)) co_return;
        co_await engine::NextFrame{};
    }
    co_await StartRoutine(&Tour::Finish, step);
    co_await engine::NextFrame{};
    HasFailed(step, true);
}

/// By both clocks: the servers go by that on the wall, which a quick game leaves behind, and a slow one never reaches.
void Tour::GiveTime() {
    latest = engine::Time().realTime + double(patience.count());
    latestOnWall = std::chrono::steady_clock::now() + patience;
}

bool Tour::HasTime(std::chrono::seconds inGame, std::chrono::seconds onWall) const {
    return engine::Time().realTime <= latest - double(inGame.count()) ||
           std::chrono::steady_clock::now() <= latestOnWall - onWall;
}

bool Tour::HasFailed(const Step& step, bool isDone) {
    fault = UnexpectedError().empty() ? "" : "(an error in the log)";
    if (fault.empty() && !isDone && !HasTime()) fault = fmt::format("{}", fmt::join(step.words, " "));
    return !fault.empty();
}

std::string Tour::UnexpectedError() {
    const std::lock_guard lock(logLock);
    for (const std::string& line : std::exchange(errors, {})) {
        const auto isIn = [&](const std::string& expected) { return line.find(expected) != line.npos; };
        if (std::ranges::none_of(expectedErrors, isIn)) return line;
    }
    return {};
}

/// Leaves word for the local server.
bool Tour::Steer(const std::string& file, const std::string& text) {
    return engine::ReplaceFile(SteeringFile(file), text);
}
std::filesystem::path Tour::SteeringFile(const std::string& file) {
    const std::string folder = SharedFolder();
    return (folder.empty() ? engine::Preferences::Folder() : std::filesystem::path(folder)) / file;
}

bool Tour::Meet(const std::string& word) {
    const std::filesystem::path folder = SteeringFile("meet-" + word);
    create_directories(folder);
    engine::ReplaceFile(folder / std::to_string(getpid()), word);
    return std::distance(std::filesystem::directory_iterator(folder), {}) > 1;
}

bool Tour::Enter(const std::string& profession, const std::string& name) {
    if (std::exchange(isHeld, false)) {
        input->Release(0);
        return false;
    }
    if (FindIn("01Zhujiemian", "LabelLevel") && net::GameServer().IsConnected()) return true;
    constexpr std::array<const char*, 2> way[] = {{"00Denglu_CreatePlayer", "btnEnterGame"},
                                                  {"00Denglu_SlectPlayer", "btnEnterGame"},
                                                  {"68_AllServerList", "But_Next"},
                                                  {"47_Gonggao", "closeBtn"},
                                                  {"00Denglu_Login", "BtnGuest"}};
    const auto next = std::ranges::find_if(way, [](const auto& place) { return bool(FindIn(place[0], place[1])); });
    if (next == std::end(way)) return false;
    const std::string screen = (*next)[0];
    if (screen == "00Denglu_CreatePlayer") ChooseAvatar(profession, name);
    const Ref<Node> server = FindIn(screen, "Label_list");
    isHeld = Touch(screen, server && TextOf(*server).empty() ? "Button_Near1" : (*next)[1]);
    if (isHeld && std::exchange(enteringBy, screen) != screen) GiveTime();
    return false;
}

void Tour::SkipTutorial(std::int64_t avatarID) {
    if (!hasTutorial) NewGuideFlag::Set(NewGuideFlag::NGPASS, NewGuideFlag::skipped, avatarID);
}

void Tour::ChooseAvatar(const std::string& profession, const std::string& name) {
    constexpr std::array<std::string_view, 2> toggles[] = {
        {"soldier", "SelectSoldier"}, {"gunner", "SelectNvqiang"}, {"wizard", "SelecFashi"}};
    for (const auto& [word, toggle] : toggles) {
        if (word == profession) SendClick(*FindIn("00Denglu_CreatePlayer", std::string(toggle)));
    }
    if (!name.empty()) FindIn("00Denglu_CreatePlayer", "labelName")->Get<UIInput>()->SetValue(name);
}

bool Tour::Give(const std::string& gifts) {
    const std::string file = fmt::format("give-{}.txt", AGameClient::myAvatar().AvatarID);
    if (isFirstTry) {
        Steer(file, gifts);
        isToldOf = false;
    }
    if (exists(SteeringFile(file)) || exists(SteeringFile(file + ".refused"))) return false;
    // What the server has told of it comes before the answer to what is asked now.
    if (!isToldOf) isToldOf = AClientApis::ServerTimeRequest() || !net::GameServer().IsConnected();
    return isToldOf && !net::IsOwed<CGServerTimeRequestData>();
}

bool Tour::SetClock(const std::string& time) {
    std::tm parts{};
    std::istringstream stream(time);
    if (!(stream >> std::get_time(&parts, "%Y-%m-%d %H:%M"))) return false;
    if (isFirstTry) Steer("clock.txt", std::to_string(timegm(&parts) - std::time(nullptr)));
    return AClientApis::ServerTimeRequest() || !net::GameServer().IsConnected();
}

bool Tour::HasCome(const std::string& event) {
    if (awaitedEvent != event) {
        awaitedEvent = event;
        isEventHere = false;
        EventListener::Instance().RegistEventListener(awaitedEvent, BindEvent(*this, &Tour::OnEvent));
    }
    return isEventHere;
}

bool Tour::WasLogged(const std::string& text) {
    const std::lock_guard lock(logLock);
    const auto found =
        std::ranges::find_if(logged, [&](const std::string& line) { return line.find(text) != line.npos; });
    if (found == logged.end()) return false;
    logged.erase(logged.begin(), found + 1);
    return true;
}

/// The part of a step that needs time.
engine::Routine Tour::Finish(const Step& step) {
    const bool isTouch = step.command == "click" || step.command == "hold" || step.command == "drag";
    if (step.command == "hold") co_await engine::Seconds{step.Number(2)};
    // However slow the frames are: what was asked before it mustn't be in the way of what is asked next.
    if (step.command == "give") co_await engine::Seconds{0.5f};
    for (int done = 0; step.command == "key" && (done < 1 || done < step.Number(2)); ++done) {
        if (done > 0) co_await engine::NextFrame{};
        input->PressKey(KeyOf(step.Word(0)));
        co_await engine::Seconds{step.Number(1)};
        input->ReleaseKey(KeyOf(step.Word(0)));
    }
    if (step.command == "drag") {
        std::istringstream way(step.Word(2));
        engine::Vector2 units;
        float seconds = 0;
        way >> units.x >> units.y >> seconds;
        for (int part = 1; part <= dragSteps; ++part) {
            const engine::Vector2 moved = units * (float(part) / dragSteps / UICamera::UnitsPerPixel());
            input->Move(0, finger + moved);
            co_await engine::NextFrame{};
        }
        co_await engine::Seconds{seconds};
    }
    if (!isTouch && step.command != "walk") co_return;
    input->Release(0);
    for (int frame = 0; frame < 3; ++frame) co_await engine::NextFrame{};  // until it has been felt
}

bool Tour::Touch(const std::string& screen, const std::string& name) {
    const Ref<Node> node = FindIn(screen, name);
    const Ref<UICamera> camera = node ? UICamera::ForLayer(node->layer) : nullptr;
    if (!camera) return false;
    // A finger waits a moment for a button that rests, and then taps it all the same.
    constexpr std::chrono::seconds longestRest{3}, atLeast{1};
    const Ref<UIButton> button = node->Get<UIButton>();
    if (button && button->IsResting() && HasTime(patience - longestRest, patience - atLeast)) return false;
    // Not before it has found its place on the screen.
    const engine::Vector2 before = std::exchange(finger, camera->PlaceOf(*node));
    Vector3 worldPoint;
    if (before != finger || PressedAt(finger, worldPoint) != node) return false;
    input->Press(0, finger);
    return true;
}

bool Tour::IsNear(const std::string& name, float distance) const {
    const Ref<Node> player = StaticFuns::GetSelfObject(), other = engine::FindNode(name);
    return player && other && Distance(player->Position(), other->Position()) < distance;
}

bool Tour::Fight(const std::string& screen, const std::string& name) {
    if (FindIn(screen, name)) {
        fighter.Rest();
        return true;
    }
    if (fighter.HasFallen()) {
        fighter.Rest();
        // Only what a defeat shows may still come.
        latest = std::min(latest, engine::Time().realTime + 15);
        latestOnWall = std::min(latestOnWall, std::chrono::steady_clock::now() + std::chrono::seconds{5});
    } else if (fighter.FightOn()) {
        GiveTime();
    }
    return false;
}

bool Tour::Walk(float x, float z) {
    const Ref<engine::Camera> camera = engine::MainCamera();
    const auto ground = engine::RayCast({{x, 100, z}, {0, -1, 0}}, 200, engine::LayerMask("Floor"));
    if (!camera || !ground) return false;
    const Vector3 place = camera->WorldToScreen(ground->point);
    if (place.z <= 0) return false;
    constexpr float aside = 30;  // pixels: somebody may be about to walk into the finger
    for (const engine::Vector2 by : {engine::Vector2{0, 0}, {aside, 0}, {-aside, 0}, {0, aside}, {0, -aside}}) {
        const Ref<Node> touched = HitNode(engine::Vector2{place.x, place.y} + by);
        if (!touched || touched->layer == engine::Layer("OtherPlayer") || touched->Get<Npc_AutoPath>()) return false;
    }
    input->Press(0, {place.x, place.y});
    return true;
}
