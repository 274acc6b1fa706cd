#include "rules/Companions.h"

#include "rules/People.h"

namespace {

constexpr struct {
    std::int64_t id;
    int level, profession, weapon, armor;
} people[] = {{11, 12, 1, 1002, 470002}, {12, 23, 3, 303, 470003}, {13, 7, 2, 1, 470002}, {14, 18, 2, 3, 470003}};

}  // namespace

const std::vector<std::shared_ptr<const Avatar>>& Companions::All() {
    static const auto all = [] {
        std::vector<std::shared_ptr<const Avatar>> avatars;
        for (const auto& [id, level, profession, weapon, armor] : people) {
            const auto avatar = std::make_shared<Avatar>(id, People::NameOf(id), profession);
            avatar->SetLevel(level);
            avatar->suitComponentClient.Wear(weapon, armor, 0);
            avatar->skillComponentClient.OnReceiveSkillUpdate(avatar->NewSkills());
            avatars.push_back(avatar);
        }
        // Strong enough for every level. They are about, but not to be met on the square.
        avatars.push_back(People::Make(18, People::NameOf(18), 29, 2));
        avatars.push_back(People::Make(19, People::NameOf(19), 27, 3));
        return avatars;
    }();
    return all;
}

std::shared_ptr<const Avatar> Companions::Find(std::int64_t avatarID) {
    const auto found =
        std::ranges::find(All(), avatarID, [](const std::shared_ptr<const Avatar>& each) { return each->AvatarID; });
    return found == All().end() ? nullptr : *found;
}
