// A player in the world, as the rules see him: his avatar, what he is told, and how his belongings change.
//
// Parameters are simply set: player.avatar.AddParamValue(SkillPoint, 1, true). He is told of it after the answer.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <utility>

#include "Avatar.h"

class Client;
struct GCMissionUpdate;

class Player {
public:
    /// Enters the city, and leaves it in the end.
    Player(Client& client, std::shared_ptr<Avatar> avatar);
    ~Player();
    Player(const Player&) = delete;

    /// Everybody who is in the world, by avatar; and one of them, or nobody.
    static const std::map<std::int64_t, Player*>& All();
    static Player* Find(std::int64_t avatarID);

    template <class Record>
    void Push(const Record& record);

    /// Changes the avatar as the client will change its own, and tells the player.
    void Update(const GCBagCellUpdateData& bag);
    void Update(const GCSkillUpdateData& skills);
    void Update(const GCMissionUpdate& mission);

    /// With the skills that he can learn there.
    void SetLevel(int level);
    /// With all levels that he gains by it.
    void AddExperience(int experience);
    /// Items, and money by the numbers that the tables have for it. False, and nothing happens, without room for them.
    bool AddRewards(std::span<const std::pair<int, int>> rewards);
    /// That they are in his bag now; of money and experience there is no need to tell.
    void TellItems(std::span<const std::pair<int, int>> rewards);
    /// Whether he can have so much more money. When he can't, he is told: for what would cost him something.
    bool CanCarry(ParamName money, std::int64_t more);
    bool CanCarry(std::span<const std::pair<int, int>> rewards);
    /// Such as Gold or Money; false, and nothing happens, when there isn't enough.
    bool Pay(ParamName currency, std::int64_t price);
    /// False, and nothing happens, when the bag has no room for so many, or doesn't hold them.
    bool AddItem(int contentID, int count = 1);
    bool TakeItem(int contentID, int count = 1);
    /// From one place in the bag; false when it doesn't hold so many.
    bool TakeItemAt(int position, int count);

    /// Tells everybody which of their parameters have changed, and what follows from that: missions, titles, strength.
    /// It may follow from anything that this one has done.
    static void TellChanges(const Player* asking = nullptr);
    /// Lets the new day begin for everybody, once it has.
    static void KeepDate();

    Avatar& avatar;
    Client& client;

private:
    std::int64_t NewEquipment(int contentID);
    void StartDay();
    void PushWorld();
    void TellOwnChanges();
    void PushParams(std::vector<ParamUpdate> params);

    const std::shared_ptr<Avatar> kept;
};
