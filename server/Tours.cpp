#include "Tours.h"

#include "Client.h"
#include "Clock.h"
#include "Trouble.h"
#include "core/ApiDateTime.h"
#include "core/typeParser.h"
#include "data/Missions.h"
#include "engine/Log.h"
#include "protocol/activities.h"
#include "protocol/bag.h"
#include "protocol/friends.h"
#include "protocol/missions.h"
#include "rules/Companions.h"
#include "rules/GameMaster.h"
#include "rules/Levels.h"
#include "rules/Mail.h"
#include "rules/Missions.h"
#include "rules/Refinery.h"
#include "rules/Teams.h"

namespace {

void FinishMissions(Player& player, int last) {
    const auto& table = AMissionDataLoader::Instance();
    std::set<int>& finished = player.avatar.finishedMissions;
    const AMissionData* mission = table.OnFindMissionDataByContentID(last);
    if (!mission) throw std::invalid_argument("no such mission");
    std::vector<int> gone;
    for (; mission && finished.insert(mission->contentID).second;
         mission = table.OnFindMissionDataByContentID(mission->premissionID)) {
        gone.push_back(mission->contentID);
    }
    Missions::Renew(player);  // the next one is there before the last has gone, as after a hand-in
    for (const int id : gone) {
        player.Update(GCMissionUpdate{id, GCMissionUpdate::EGCMissionUpdateOperation::RemoveAccepted});
    }
    player.Push(GCMissionSyncNotify{{finished.begin(), finished.end()}});
}

/// What others say and ask, and what goes on in the world.
void PushNews(Player& player) {
    constexpr int running = int(GCActivityInform::EGCActivityInform::Start);
    constexpr std::int64_t friendID = 11;
    for (const EActivity activity : {EActivity::GuessWhat, EActivity::WorldBoss, EActivity::MultiPvp}) {
        player.Push(GCActivityInform{int(activity), running});
    }
    Teams::Invite(player, *Companions::Find(friendID), 10069);
    player.Push(GCFriendChatResult{GCFriendChatResult::EResult::Success, Now(), friendID, "Otto", "Are you there?",
                                   player.avatar.AvatarID});
    using enum CGChatRequestData::EChannel;
    for (const auto& [channel, name, content] :
         {std::tuple(world, "Mira", "Who joins me?"), std::tuple(world, "小龙", "组队打魔王，来人！"),
          std::tuple(team, "[u]Ann", "[url=team|5]Join us for Slime Hill![/url]")}) {
        player.Push(GCChatResultData{.eResult = GCChatResultData::EResult::Success,
                                     .eChannle = channel,
                                     .sAvatarName = name,
                                     .sContent = content,
                                     .avatarID = friendID});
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
        const bool isDone = count < 0 ? player.TakeItem(int(number(1)), -count) : player.AddItem(int(number(1)), count);
        if (!isDone) throw std::invalid_argument("no such item, or no room");
    } else if (words[0] == "worn") {
        if (!APropDataLoader::Instance().Find<AEquipContent>(number(1))) throw std::invalid_argument("no such piece");
        AEquip& piece = player.avatar.AddEquipment(int(number(1)));
        if (words.size() > 2) piece.SetParamValue(ParamNameDefs::StrengthenLevel, number(2));
        Refinery::CountStats(piece);
        player.avatar.Wear(piece.equipContent()->m_eEquipType, &piece);
        player.Push(GCEquipParamUpdateNotify{piece.m_iItemID(), true, piece.GetParamUpdates()});
    } else if (words[0] == "mission") {
        FinishMissions(player, int(number(1)));
    } else if (words[0] == "beaten") {
        Levels::Beat(player, int(number(1)));
    } else if (words[0] == "letter") {
        Mail::Send(player, {"mail_thanks", "mail_thanks_text", fmt::format("{}:{}", number(1), number(2)), "Otto"});
    } else if (words[0] == "gamemaster") {
        GameMaster::Appoint(player);
    } else if (words[0] == "news") {
        PushNews(player);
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

std::string GiftFile(std::int64_t avatar) { return fmt::format("give-{}.txt", avatar); }

}  // namespace

void Tours::EndDelays() {
    const std::map<std::int64_t, Player*> all = Player::All();  // an answer may end one
    for (const auto& [id, player] : all) {
        if (Player::Find(id) == player) player->client.AnswerCalls();
    }
}

void Tours::Obey() {
    std::map<Player*, std::string> gifts;
    for (const auto& [id, player] : Player::All()) {
        if (std::string text = Trouble::Read(GiftFile(id).c_str()); !text.empty()) gifts[player] = std::move(text);
    }
    // Read last: whoever sets the clock and then gives something knows that both are done when the gift is.
    // While it is written the file is empty, and the clock goes on.
    const auto ahead = typeParser::Parse<std::int64_t>(Trouble::Read("clock.txt"));
    if (ahead) ApiDateTime::serverIsAhead = *ahead;
    for (const auto& [player, text] : gifts) {
        const std::filesystem::path file = Trouble::Folder() / GiftFile(player->avatar.AvatarID);
        try {
            GiveAll(*player, text);
            Player::TellChanges(player);
            std::filesystem::remove(file);
        } catch (const std::exception& error) {
            engine::log::Error("a tour can't give \"{}\": {}", text, error.what());
            std::filesystem::rename(file, file.string() + ".refused");
        }
    }
}
