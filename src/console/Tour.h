// A tour plays the game from a script, as a person would, and checks what it sees. One step a line:
//
//     enter [PROFESSION [NAME]]   from the start of the game into the city; whoever has no avatar yet gets a soldier, a
//                                 gunner or a wizard
//     tutorial                    new avatars begin with it from now on; without this step they skip it
//     give THINGS                 the avatar gets them: level 20, item 100005 30, mission 1003, Gold 50000
//                                 (see server/Tours.h)
//     wait SCREEN NODE            until the screen shows that node
//     event NAME                  until that event is handed out
//     click SCREEN NODE           as soon as nothing lies over it
//     hold SCREEN NODE SECONDS    keeps the finger on it
//     drag SCREEN NODE X Y [S]    from there, by so many units of the screens, and holds it there for S seconds
//     type TEXT                   into the field that was clicked; \n sends it
//     key NAME SECONDS [TIMES]    holds a key, such as W, Escape or Shift; so often
//     walk X Z                    taps the ground there, or the townsman on it, once nobody is in the way
//     steer X Z                   holds the keys that lead the player's character there, unless he falls
//     defeat X Z                  strikes what stands there until it has fallen, and returns to it if pushed away
//     fight SCREEN NODE           strikes one opponent after the other until the screen shows that node; whoever has
//                                 fallen waits only for what a defeat shows
//     meet WORD                   until the other player's tour has come to the same step
//     near NODE DISTANCE          until the player's character is that near to it; away: until it is farther off
//     check SCREEN NODE = TEXT    until the first label there reads so; \n stands between its lines
//     gone SCREEN NODE            until it isn't shown any more
//     slowly                      from now on the game goes no faster than the clock on the wall, as against others
//     later SECONDS               the clock jumps ahead, as if nothing had happened for so long
//     log TEXT                    until a line of the log has had that text, since the last such step
//     time NAME                   prints the milliseconds and the frames since the last such step
//     trouble WORD                what the local server does wrong from now on; "none" ends it
//     payment WORD                what becomes of payments from now on: paid, cancelled … (see sdk/Vendors.h)
//     clock DATE TIME             sets the clock on the wall of the server: 2030-01-31 23:59
//     expect TEXT                 an error in the log with that text is no fault, wherever this stands
//     open 39                     opens the screen of that kind; see core/Factory_UI.h
//     open LAYOUT                 shows a layout without its code
//     picture FILE                saves what the window shows
//     print                       what is on the screen, and where a fight stands
//     avatar                      what the player's avatar has, as JSON, and for how long he has fought bosses
//
// SCREEN is the name of a layout. A step that takes longer than a minute, in the game and on the wall, fails, and
// with it the tour; so does an error in the log that no step expects.
//
// The steps of the tour "-" come one by one from the standard input, and each is answered there by a last line: "done",
// or "not done:" and why. So a person tries something out, or a program plays; see tools/journey.
#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "console/TourFighter.h"
#include "core/EventListener.h"
#include "engine/Component.h"
#include "engine/Input.h"
#include "engine/Log.h"

class Tour : public engine::Behaviour {
public:
    enum class State { Running, Passed, Failed };

    void PerFrame() override;

    /// Starts the script, with what it needs of the window.
    void Play(const std::filesystem::path& file, engine::Input& input,
              std::function<void(const std::filesystem::path&)> savePicture);
    State Result() const;

private:
    struct Kind;
    struct Step {
        int line;
        std::string command;
        std::vector<std::string> words;
        const Kind* kind;

        std::string Word(std::size_t index) const { return index < words.size() ? words[index] : std::string(); }
        float Number(std::size_t index) const;
    };

    static const Kind* KindOf(const std::string& command);
    /// False, with a line in the log, when a line is no step.
    bool Read(const std::filesystem::path& file);
    /// Without a kind when it is no step.
    static Step ReadStep(const std::string& text, int line);
    engine::Routine PlaySteps();
    engine::Routine PlayInput();
    /// Then `fault` tells why it wasn't done, or nothing.
    engine::Routine PlayStep(const Step& step);
    void GiveTime();
    /// At least so much of it is left on one of the clocks.
    bool HasTime(std::chrono::seconds inGame = {}, std::chrono::seconds onWall = {}) const;
    /// Because of an error in the log, or since the step isn't done in time.
    bool HasFailed(const Step& step, bool isDone);
    std::string UnexpectedError();
    engine::Routine Finish(const Step& step);
    /// Puts the finger on the node, as soon as nothing lies over it.
    bool Touch(const std::string& screen, const std::string& name);
    bool Walk(float x, float z);
    bool Fight(const std::string& screen, const std::string& name);
    bool IsNear(const std::string& name, float distance) const;
    bool WasLogged(const std::string& text);
    bool HasCome(const std::string& event);
    bool Enter(const std::string& profession, const std::string& name);
    static void ChooseAvatar(const std::string& profession, const std::string& name);
    bool Give(const std::string& gifts);
    bool SetClock(const std::string& time);
    static bool Steer(const std::string& file, const std::string& text);
    static bool Meet(const std::string& word);
    static std::filesystem::path SteeringFile(const std::string& file);
    void OnEvent() { isEventHere = true; }
    void SkipTutorial(std::int64_t avatarID);
    void PrintAvatar() const;

    std::vector<Step> steps;
    std::vector<std::string> expectedErrors;
    std::string fault;
    std::chrono::seconds patience{60};
    double latest = 0;  // when the step has failed, in real time
    std::chrono::steady_clock::time_point latestOnWall;
    bool isSlow = false;
    std::chrono::steady_clock::time_point lastFrame;
    bool isFirstTry = false;
    bool isToldOf = false;  // what was given last: the server has been asked for a word after it
    bool hasTutorial = false;
    bool isHeld = false;     // the finger, on the way into the city
    std::string enteringBy;  // the last screen that it touched there
    engine::Input* input = nullptr;
    std::function<void(const std::filesystem::path&)> savePicture;
    engine::Vector2 finger;
    TourFighter fighter;
    std::string awaitedEvent;
    bool isEventHere = false;
    State state = State::Running;
    engine::Routine::Started playing;

    std::mutex logLock;  // any thread may write to the log
    std::vector<std::string> logged, errors;
    engine::log::Listener listener{[this](engine::log::Level level, std::string_view line) {
        const std::lock_guard lock(logLock);
        logged.emplace_back(line);
        if (level == engine::log::Level::Error) errors.emplace_back(line);
    }};
    std::chrono::steady_clock::time_point timedAt = std::chrono::steady_clock::now();
    int timedFrame = 0;
};
