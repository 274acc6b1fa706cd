// The main loop: takes in what the player does, runs a frame, draws it, and waits for the next.
#include <chrono>
#include <csignal>
#include <thread>

#include "console/ClipStrips.h"
#include "console/ConsoleDebug.h"
#include "console/EffectStrips.h"
#include "console/Gallery.h"
#include "console/Options.h"
#include "console/PlaceSheets.h"
#include "console/Tour.h"
#include "core/GameConfig.h"
#include "engine/Application.h"
#include "engine/Audio.h"
#include "engine/Content.h"
#include "engine/Download.h"
#include "engine/Gui.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "net/Connection.h"
#include "startup/Startup.h"
#include "tables/TemplateManager.h"
#include "toolkit/Display.h"

namespace {

using std::chrono::steady_clock;

/// Says how much time goes by from frame to frame, and lets it go by.
class Pace {
public:
    explicit Pace(bool isHeadless) : isHeadless(isHeadless) {}

    double WaitForNextFrame(int framesPerSecond, Display& display) {
        const std::chrono::duration<double> period(1.0 / framesPerSecond);
        if (isHeadless) {
            // Faster than the wall, but not than a server that has yet to answer.
            net::WaitForArrival(std::chrono::duration_cast<std::chrono::milliseconds>(period));
            if (engine::Download::IsAnyUnderWay()) std::this_thread::sleep_for(period);
            return period.count();
        }
        const auto next = last + std::chrono::duration_cast<steady_clock::duration>(period);
        display.FinishPicture(next);
        std::this_thread::sleep_until(next);
        const auto now = steady_clock::now();
        return std::chrono::duration<double>(now - std::exchange(last, now)).count();
    }
    /// What happened since the last frame took no time in the game.
    void Skip() { last = steady_clock::now(); }

private:
    const bool isHeadless;
    steady_clock::time_point last = steady_clock::now();
};

/// Without a server, as the tables lie in the content folder.
bool SaveSheets(const Options& options) {
    GameConfig::Init();
    TemplateManager::LoadAtOnce();
    RegisterGame();
    if (!options.places.empty()) return SavePlaceSheets(options.places);
    return SaveEffectStrips(options.strips) && SaveClipStrips(options.strips);
}

int Run(const Options& options) {
    engine::SetContentFolder(options.content);
    if (!options.strips.empty() || !options.places.empty()) return SaveSheets(options) ? 0 : 1;
    engine::World world;
    engine::Input& input = engine::TheInput();
    engine::Preferences::Open(options.data);
    if (!options.isHeadless) engine::OpenSoundDevice();
    Display display(options.isHeadless ? nullptr : "Tales of Greenwood", options.width, options.height);
    RegisterGame();

    JoinFrames(world);
    world.At(engine::Phase::Drawing, [&] { display.Draw(); });
    world.At(engine::Phase::Drawing, [&] { engine::Gui::Use(display.Canvas()); });
    world.At(engine::Phase::Present, [&] { display.Present(); });
    world.LoadScene("Boot");
    for (int frame = 0; frame < 2; ++frame) world.Frame(0);  // the second one reads the settings
    if (GameConfig::Get("console") == "1") AddConsole();

    const auto savePicture = [&](const std::filesystem::path& file) { display.SavePicture(file); };
    const engine::Ref<engine::Node> guide = engine::CreateNode("Guide");
    engine::KeepAcrossLoads(guide);
    const engine::Ref<Tour> tour = options.tour.empty() ? nullptr : guide->Add<Tour>();
    if (tour) tour->Play(options.tour, input, savePicture);
    const engine::Ref<Gallery> gallery = options.gallery.empty() ? nullptr : guide->Add<Gallery>();
    if (gallery) gallery->Show(options.gallery, savePicture);

    Pace pace(options.isHeadless);
    for (int frame = 0; !engine::IsQuitting() && (options.frames == 0 || frame < options.frames); ++frame) {
        const double seconds = pace.WaitForNextFrame(world.clock.targetFrameRate, display);
        display.ReadInput(input);
        const int loads = world.SceneLoads();
        world.Frame(seconds);
        if (world.SceneLoads() != loads) pace.Skip();
        if ((tour && tour->Result() != Tour::State::Running) || (gallery && gallery->IsDone())) engine::Quit();
    }
    net::SayGoodbye();
    engine::Download::EndAll();
    return tour && tour->Result() != Tour::State::Passed ? 1 : 0;
}

}  // namespace

int main(int argc, char** argv) {
    Options options;
    if (!options.Read(argc, argv)) return 2;
    std::signal(SIGTERM, [](int) { engine::Quit(); });
    std::signal(SIGINT, [](int) { engine::Quit(); });
    try {
        return Run(options);
    } catch (const std::exception& error) {
        engine::log::Error("the game can't run: {}", error.what());
        return 1;
    }
}
