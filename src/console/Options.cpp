#include "console/Options.h"

#include <getopt.h>

#include <cstdio>

#include "core/GameConfig.h"
#include "engine/Preferences.h"

namespace {

constexpr char help[] =
    "./play [OPTIONS]\n"
    "  --server ADDRESS  play on that server, such as ws://192.168.0.7:7000, instead of one of your own\n"
    "  --lang LANGUAGE   enus or zhcn\n"
    "  --size 1920x1080  of the window, and of the pictures without one\n"
    "  --headless        without a window, as fast as it goes\n"
    "  --frames N        end after N frames\n"
    "  --tour FILE       play a script, then end; the exit code tells whether it passed. - reads the standard input\n"
    "  --gallery FOLDER  save a picture of every layout there, then end\n"
    "  --strips FOLDER   save pictures of what fights show there, then end\n"
    "  --places FOLDER   save pictures of where levels lead through there, then end\n"
    "  --set KEY=VALUE   replace a setting of content/conf.txt for this run\n"
    "  --content FOLDER  take another content folder\n"
    "  --data FOLDER     keep what the player chose in another folder than the usual one\n";

/// One server does everything: sign-in, game and content.
bool UseServer(const std::string& address) {
    if (!address.starts_with("ws://") && !address.starts_with("wss://")) return false;
    GameConfig::Set("server", "Server," + address);
    GameConfig::Set("cdn", "http" + address.substr(2) + "/");  // wss: https
    GameConfig::Set("deploy", "dev");
    return true;
}

bool ReadSize(const char* text, int& width, int& height) {
    constexpr int largest = 8192;
    return std::sscanf(text, "%dx%d", &width, &height) == 2 && width > 0 && height > 0 && width <= largest &&
           height <= largest;
}

}  // namespace

bool Options::Read(int argc, char** argv) {
    data = engine::Preferences::UsualFolder();
    constexpr option known[] = {
        {"server", required_argument, nullptr, 'a'},  {"lang", required_argument, nullptr, 'l'},
        {"size", required_argument, nullptr, 'z'},    {"headless", no_argument, nullptr, 'h'},
        {"frames", required_argument, nullptr, 'f'},  {"tour", required_argument, nullptr, 't'},
        {"gallery", required_argument, nullptr, 'g'}, {"strips", required_argument, nullptr, 'p'},
        {"places", required_argument, nullptr, 'P'},  {"set", required_argument, nullptr, 's'},
        {"content", required_argument, nullptr, 'c'}, {"data", required_argument, nullptr, 'd'},
        {"help", no_argument, nullptr, '?'},          {}};
    bool isKnown = true;
    for (int found; isKnown && (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
        const std::string value = optarg ? optarg : "";
        switch (found) {
            case 'a': isKnown = UseServer(value); break;
            case 'l': GameConfig::Set("lang", value); break;
            case 'z': isKnown = ReadSize(optarg, width, height); break;
            case 'h': isHeadless = true; break;
            case 'f': frames = std::atoi(optarg); break;
            case 't': tour = value; break;
            case 'g': gallery = value; break;
            case 'p': strips = value; break;
            case 'P': places = value; break;
            case 'c': content = value; break;
            case 'd': data = value; break;
            case 's': isKnown = GameConfig::SetPair(value); break;
            default: isKnown = false; break;
        }
    }
    if (!isKnown) std::fputs(help, stderr);
    return isKnown;
}
