// The main loop: takes in what the player does, runs a frame, draws it, and waits for the next.
#include <getopt.h>

#include <chrono>
#include <csignal>
#include <thread>

#include "actors/NamePlate.h"
#include "console/Gallery.h"
#include "console/Tour.h"
#include "core/GameConfig.h"
#include "engine/Application.h"
#include "engine/Audio.h"
#include "engine/Canvas.h"
#include "engine/Content.h"
#include "engine/Download.h"
#include "engine/Gui.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/ScenePainter.h"
#include "engine/World.h"
#include "net/Connection.h"
#include "startup/Startup.h"
#include "toolkit/Theme.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UILayout.h"
#include "toolkit/UITweener.h"

namespace {

using Wall = std::chrono::steady_clock;

struct Options {
    bool isHeadless = false;
    int frames = 0;  // 0: until the end
    int width = 1280, height = 720;
    std::string tour, gallery, content = "content", data = engine::Preferences::UsualFolder();
};

constexpr char help[] =
    "./play [OPTIONS]\n"
    "  --server ADDRESS  play on that server, such as ws://192.168.0.7:7000, instead of one of your own\n"
    "  --lang LANGUAGE   enus or zhcn\n"
    "  --size 1920x1080  of the window, and of the pictures without one\n"
    "  --headless        without a window, as fast as it goes\n"
    "  --frames N        end after N frames\n"
    "  --tour FILE       play a script, then end; the exit code tells whether it passed\n"
    "  --gallery FOLDER  save a picture of every layout there, then end\n"
    "  --set KEY=VALUE   replace a setting of content/conf.txt for this run\n"
    "  --content FOLDER  take another content folder\n"
    "  --data FOLDER     keep what the player chose in another folder than the usual one\n";

/// One server does everything: sign-in, game and content.
void UseServer(const std::string& address) {
    GameConfig::Set("server", "Server," + address);
    GameConfig::Set("cdn", "http" + address.substr(std::min<std::size_t>(2, address.size())) + "/");  // wss: https
    GameConfig::Set("deploy", "dev");
}

bool Read(int argc, char** argv, Options& options) {
    constexpr option known[] = {{"server", required_argument, nullptr, 'a'},  {"lang", required_argument, nullptr, 'l'},
                                {"size", required_argument, nullptr, 'z'},    {"headless", no_argument, nullptr, 'h'},
                                {"frames", required_argument, nullptr, 'f'},  {"tour", required_argument, nullptr, 't'},
                                {"gallery", required_argument, nullptr, 'g'}, {"set", required_argument, nullptr, 's'},
                                {"content", required_argument, nullptr, 'c'}, {"data", required_argument, nullptr, 'd'},
                                {"help", no_argument, nullptr, '?'},          {}};
    for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
        const std::string value = optarg ? optarg : "";
        switch (found) {
            case 'a': UseServer(value); break;
            case 'l': GameConfig::Set("lang", value); break;
            case 'z':
                if (std::sscanf(optarg, "%dx%d", &options.width, &options.height) == 2) break;
                std::fputs(help, stderr);
                return false;
            case 'h': options.isHeadless = true; break;
            case 'f': options.frames = std::atoi(optarg); break;
            case 't': options.tour = value; break;
            case 'g': options.gallery = value; break;
            case 'c': options.content = value; break;
            case 'd': options.data = value; break;
            case 's': GameConfig::Set(value.substr(0, value.find('=')), value.substr(value.find('=') + 1)); break;
            default: std::fputs(help, stderr); return false;
        }
    }
    return true;
}

/// The window, or the picture that a headless tour asks for.
class Screen {
public:
    Screen(bool isWindow, int width, int height) : isWindow(isWindow), width(width), height(height) {
        if (isWindow) canvas = std::make_unique<engine::Canvas>("Game", width, height, true);
        engine::SetScreenSize({float(width), float(height)});
    }

    void ReadInput(engine::Input& input) {
        if (!isWindow) return;
        if (!canvas->ReadInput(input)) engine::Quit();
        engine::SetScreenSize(canvas->Size());
    }

    engine::Canvas* TheCanvas() const { return canvas.get(); }

    void DrawWindow() {
        if (isWindow) Draw();
    }
    void Present() {
        if (isWindow) canvas->Present();
    }

    /// Ends the game when nothing can be drawn here, because a tour would wait for its picture.
    bool SavePicture(const std::filesystem::path& file) {
        try {
            if (!canvas) canvas = std::make_unique<engine::Canvas>("Game", width, height, false);
        } catch (const std::runtime_error& error) {
            engine::log::Error("no picture can be saved: {}", error.what());
            engine::Quit();
            return false;
        }
        Draw();
        return canvas->SavePicture(file);
    }

private:
    void Draw() {
        canvas->Clear(Theme::background);
        if (const auto camera = engine::MainCamera()) engine::PaintScene(*canvas, *camera);
        for (const auto& camera : UICamera::Active()) camera->Draw(*canvas);
    }

    const bool isWindow;
    const int width, height;
    std::unique_ptr<engine::Canvas> canvas;
};

int Run(const Options& options) {
    engine::SetContentFolder(options.content);
    engine::World world;
    engine::Input& input = engine::TheInput();
    engine::Preferences::Open(options.data);
    if (!options.isHeadless) engine::OpenSoundDevice();
    Screen screen(!options.isHeadless, options.width, options.height);
    RegisterGame();

    world.At(engine::Phase::Inbox, net::HandleArrivals);
    world.At(engine::Phase::Input, [&] { HandleTouches(input); });
    world.At(engine::Phase::Tweens, RunTweens);
    world.At(engine::Phase::Drawing, [&] {
        NamePlate::PlaceAll();
        PlaceAll();
        screen.DrawWindow();
        engine::Gui::Use(screen.TheCanvas(), input);
    });
    world.At(engine::Phase::Present, [&] { screen.Present(); });
    world.LoadScene("Boot");
    world.Frame(0);

    const auto savePicture = [&](const std::filesystem::path& file) { return screen.SavePicture(file); };
    const engine::Ref<engine::Node> guide = engine::CreateNode("Guide");
    engine::KeepAcrossLoads(guide);
    const engine::Ref<Tour> tour = options.tour.empty() ? nullptr : guide->Add<Tour>();
    if (tour) tour->Play(options.tour, input, savePicture);
    const engine::Ref<Gallery> gallery = options.gallery.empty() ? nullptr : guide->Add<Gallery>();
    if (gallery) gallery->Show(options.gallery, savePicture);

    auto last = Wall::now();
    for (int frame = 0; !engine::IsQuitting() && (options.frames == 0 || frame < options.frames); ++frame) {
        const std::chrono::duration<double> period(1.0 / world.clock.targetFrameRate);
        double seconds = period.count();
        if (options.isHeadless) {
            // Faster than the wall, but not than a server that has yet to answer.
            net::WaitForArrival(std::chrono::duration_cast<std::chrono::milliseconds>(period));
            if (engine::Download::IsAnyUnderWay()) std::this_thread::sleep_for(period);
        } else {
            std::this_thread::sleep_until(last + std::chrono::duration_cast<Wall::duration>(period));
            const auto now = Wall::now();
            seconds = std::chrono::duration<double>(now - last).count();
            last = now;
        }
        screen.ReadInput(input);
        input.BeginFrame();
        const int loads = world.SceneLoads();
        world.Frame(seconds);
        if (world.SceneLoads() != loads) last = Wall::now();  // loading takes no game time
        if ((tour && tour->Result() != Tour::State::Running) || (gallery && gallery->IsDone())) engine::Quit();
    }
    net::SayGoodbye();
    engine::Download::EndAll();
    return tour && tour->Result() != Tour::State::Passed ? 1 : 0;
}

}  // namespace

int main(int argc, char** argv) {
    Options options;
    if (!Read(argc, argv, options)) return 2;
    std::signal(SIGTERM, [](int) { engine::Quit(); });
    std::signal(SIGINT, [](int) { engine::Quit(); });
    try {
        return Run(options);
    } catch (const std::exception& error) {
        engine::log::Error("the game can't run: {}", error.what());
        return 1;
    }
}
