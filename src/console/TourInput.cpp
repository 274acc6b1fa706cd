// Tours whose steps come one by one from the standard input, and what their author asks about the avatar.
#include <poll.h>
#include <unistd.h>

#include <iostream>
#include <nlohmann/json.hpp>

#include "console/Tour.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"

namespace {

/// The lines that have come so far. The game goes on while none comes.
class StandardInput {
public:
    std::optional<std::string> NextLine() {
        pollfd waiting{STDIN_FILENO, POLLIN, 0};
        while (text.find('\n') == text.npos && !isOver && poll(&waiting, 1, 0) > 0) {
            char part[4096];
            const ssize_t count = read(STDIN_FILENO, part, sizeof part);
            isOver = count < 1;
            if (!isOver) text.append(part, std::size_t(count));
        }
        const std::size_t end = text.find('\n');
        if (end == text.npos) return {};
        const std::string line = text.substr(0, end);
        text.erase(0, end + 1);
        return line;
    }

    bool isOver = false;

private:
    std::string text;
};

}  // namespace

engine::Routine Tour::PlayInput() {
    patience = std::chrono::seconds(10);
    StandardInput input;
    for (int line = 1; !input.isOver; co_await engine::NextFrame{}) {
        const std::optional<std::string> text = input.NextLine();
        if (!text) continue;
        const Step step = ReadStep(*text, line++);
        fault = "no step of a tour";
        if (step.kind) co_await StartRoutine(&Tour::PlayStep, step);
        std::cout << (fault.empty() ? "done" : "not done: " + fault) << std::endl;
    }
    state = State::Passed;
}

void Tour::PrintAvatar() const {
    const AAvatarClient& me = AGameClient::myAvatar();
    nlohmann::json avatar{
        {"level", me.GetLevel()},        {"power", me.GetFightPower()},        {"gold", me.GetGold()},
        {"diamonds", me.GetMoney()},     {"points", me.GetSkillPoint()},       {"energy", me.GetEnergy()},
        {"in", AClientApis::curLevelID}, {"seconds", engine::Time().realTime}, {"boss", fighter.bossSeconds}};
    for (const ABagCell* const cell : me.inventoryComponentClient.AllCells()) {
        avatar["bag"].push_back({cell->ContentID, cell->ItemCount});
    }
    for (int place = 0; place < int(EEquipType::num); ++place) {
        const std::shared_ptr<AEquip> piece = me.OnGetEquipedItem(EEquipType(place));
        if (!piece || !piece->equipContent()) continue;
        avatar["worn"].push_back({piece->equipContent()->m_iContentID, piece->GetStrengthenLevel()});
    }
    for (const auto& mission : me.missionComponentClient.GetAcceptedMissions()) {
        avatar["missions"].push_back(mission->mContentID());
    }
    std::cout << avatar << "\n";
}
