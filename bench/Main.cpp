// With the option --window, what the whole game costs is measured in a window, beside the desktop.
#include "RunningGame.h"

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    RunningGame::isInWindow = argc == 2 && std::string_view(argv[1]) == "--window";
    if (!RunningGame::isInWindow && benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
    benchmark::RunSpecifiedBenchmarks();
}
