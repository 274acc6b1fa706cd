#include "rules/Companions.h"

#include "rules/People.h"

namespace {

constexpr struct {
    std::int64_t id;
    const char* name;
    int level, profession, weapon, armor;
} people[] = {{11, "Otto", 12, 1, 1002, 470002},
              {12, "Lin", 23, 3, 303, 470003},
              {13, "Pia", 7, 2, 1, 470002},
              {14, "Wanda", 18, 2, 3, 470003}};

}  // namespace

const std::vector<std::shared_ptr<const Avatar>>& Companions::All() {
    static const auto all = [] {
        std::vector<std::shared_ptr<const Avatar>> avatars;
        for (const auto& [id, name, level, profession, weapon, armor] : people) {
            const auto avatar = std::make_shared<Avatar>(id, name, profession);
            avatar->SetLevel(level);
            avatar->suitComponentClient.Wear(weapon, armor, 0);
            avatar->skillComponentClient.OnReceiveSkillUpdate(avatar->NewSkills());
            avatars.push_back(avatar);
        }
        // Strong enough for every level. They are about, but not to be met on the square.
        avatars.push_back(People::Make(18, "Ann", 29, 2));
        avatars.push_back(People::Make(19, "云儿", 27, 3));
        return avatars;
    }();
    return all;
}

std::shared_ptr<const Avatar> Companions::Find(std::int64_t avatarID) {
    const auto found =
        std::ranges::find(All(), avatarID, [](const std::shared_ptr<const Avatar>& each) { return each->AvatarID; });
    return found == All().end() ? nullptr : *found;
}
