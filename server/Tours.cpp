#include "Tours.h"

#include "Accounts.h"
#include "Client.h"
#include "Trouble.h"
#include "core/ApiDateTime.h"
#include "core/typeParser.h"
#include "engine/Log.h"

namespace {

void FinishMissions(Player& player, int last) {
    using enum GCMissionUpdate::EGCMissionUpdateOperation;
    const auto& table = AMissionDataLoader::Instance();
    std::set<int>& finished = player.avatar.finishedMissions;
    const AMissionData* mission = table.OnFindMissionDataByContentID(last);
    if (!mission) throw std::invalid_argument("no such mission");
    for (; mission && finished.insert(mission->contentID).second;
         mission = table.OnFindMissionDataByContentID(mission->premissionID)) {
        player.Update(GCMissionUpdate{mission->contentID, RemoveAccepted});
    }
    player.Push(GCMissionSyncNotify{{finished.begin(), finished.end()}});
    for (const AMissionData& next : table.OnGetAllMissionDatas()) {
        if (next.missionType == EMissionType::main && next.premissionID == last && !finished.contains(next.contentID)) {
            player.Update(GCMissionUpdate{next.contentID, AddAccepted});
        }
    }
}

void Give(Player& player, std::string_view gift) {
    const std::vector<std::string_view> words = typeParser::Split(gift, ' ');
    const auto number = [&](std::size_t place) {
        const auto parsed = place < words.size() ? typeParser::Parse<std::int64_t>(words[place]) : std::nullopt;
        if (!parsed) throw std::invalid_argument("a number is missing");
        return *parsed;
    };
    if (words[0] == "level") {
        player.SetLevel(int(number(1)));
    } else if (words[0] == "item") {
        const int count = words.size() > 2 ? int(number(2)) : 1;
        if (!player.AddItem(int(number(1)), count)) throw std::invalid_argument("no such item, or no room");
    } else if (words[0] == "mission") {
        FinishMissions(player, int(number(1)));
    } else {
        const ParamName param(words[0]);
        player.avatar.SetParamValue(param, number(1));
        if (player.avatar.GetInt64ParamValue(param) != number(1)) throw std::invalid_argument("no such parameter");
    }
}

void GiveAll(Player& player, const std::string& gifts) {
    for (std::string_view gift : typeParser::Split(gifts, ',')) {
        gift.remove_prefix(std::min(gift.find_first_not_of(' '), gift.size()));
        Give(player, gift);
    }
}

}  // namespace

void Tours::Obey() {
    ApiDateTime::serverIsAhead = typeParser::Parse<std::int64_t>(Trouble::Read("clock.txt")).value_or(0);
    for (const auto& [id, player] : Player::All()) {
        const std::string name = fmt::format("give-{}.txt", id);
        const std::string gifts = Trouble::Read(name.c_str());
        if (gifts.empty()) continue;
        const std::filesystem::path file = Trouble::Folder() / name;
        try {
            GiveAll(*player, gifts);
            Player::TellChanges();
            Accounts::Save();
            std::filesystem::remove(file);
        } catch (const std::exception& error) {
            engine::log::Error("a tour can't give \"{}\": {}", gifts, error.what());
            std::filesystem::rename(file, file.string() + ".refused");
        }
    }
}
