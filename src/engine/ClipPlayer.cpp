#include "engine/ClipPlayer.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/ActiveList.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/World.h"

namespace engine {
namespace {

ActiveList<ClipPlayer> activePlayers;

constexpr float shortestWay = 0.06f, usualWay = 0.15f;  // seconds from how a limb was to a clip's first pose

bool ReadClips(Clips& clips, const std::string& path) {
    const auto file = ContentFile(path, {".xml"});
    pugi::xml_document document;
    if (!file || !document.load_file(file->c_str())) return false;
    for (const pugi::xml_node& element : document.document_element().children("clip")) {
        Clips::Clip clip;
        clip.name = element.attribute("name").value();
        clip.length = element.attribute("length").as_float(1);
        clip.isLoop = element.attribute("loop").as_bool();
        for (const pugi::xml_node& pose : element.children("pose")) {
            const float at = pose.attribute("at").as_float();
            const std::string_view ease = pose.attribute("ease").value();
            for (const pugi::xml_attribute& limb : pose.attributes()) {
                const std::string_view name = limb.name();
                if (name == "at" || name == "ease" || name == "hold") continue;
                if (AddKey(clip.motions, name, at, ease, limb.value())) continue;
                log::Error("{}: {} at {} can't have {}=\"{}\"", path, clip.name, at, name, limb.value());
            }
            for (Motion& motion : clip.motions) {
                if (!pose.attribute("hold").as_bool() || motion.keys.back().at >= at) continue;
                motion.keys.push_back(motion.keys.back());
                motion.keys.back().at = at;
            }
        }
        std::erase_if(clips.all, [&](const Clips::Clip& old) { return old.name == clip.name; });
        clips.all.push_back(std::move(clip));
    }
    return true;
}

}  // namespace

const Motion* Clips::Clip::Find(std::string_view limb) const {
    for (const Motion& motion : motions) {
        if (motion.limb == limb) return &motion;
    }
    return nullptr;
}

Clips::Clip* Clips::Find(std::string_view name) {
    for (Clip& clip : all) {
        if (clip.name == name) return &clip;
    }
    return nullptr;
}

bool ReadValue(std::shared_ptr<Clips>& clips, std::string_view text, const Node& from) {
    clips = std::make_shared<Clips>();
    std::istringstream entries{std::string(text)};
    for (std::string entry; std::getline(entries, entry, ',');) {
        std::istringstream words(entry);
        Clips::Clip clip;
        if (!(words >> clip.name)) return false;
        if (clip.name.find('/') != clip.name.npos) {
            if (!ReadClips(*clips, clip.name)) return false;
            continue;
        }
        if (!(words >> clip.length) || clip.length <= 0) return false;
        for (std::string word; words >> word;) {
            const std::size_t at = word.find('@');
            float time = 0;
            if (word == "loop") {
                clip.isLoop = true;
            } else if (at != word.npos && ReadValue(time, std::string_view(word).substr(at + 1), from)) {
                clip.events.push_back({time, word.substr(0, at), -1});
            } else {
                return false;
            }
        }
        clips->all.push_back(std::move(clip));
    }
    return true;
}

void ClipPlayer::Declare(Declaration& declare) {
    declare.Field("clips", &ClipPlayer::clips);
    declare.Field("play", &ClipPlayer::automatic);
}

void ClipPlayer::Enabled() {
    activePlayers.Add(*this);
    if (playing.empty() && !automatic.empty()) Play(automatic);
}
void ClipPlayer::Disabled() { activePlayers.Remove(*this); }

bool ClipPlayer::Has(std::string_view clip) const { return clips && clips->Find(clip); }

float ClipPlayer::Length(std::string_view clip) const { return Has(clip) ? clips->Find(clip)->length : 0; }

float ClipPlayer::SpeedOf(std::string_view clip) const {
    for (const Speed& speed : speeds) {
        if (speed.clip == clip) return speed.speed;
    }
    return 1;
}

void ClipPlayer::SetSpeed(std::string_view clip, float speed) {
    std::erase_if(speeds, [&](const Speed& old) { return old.clip == clip; });
    speeds.push_back({std::string(clip), speed});
}

bool ClipPlayer::IsPlaying(std::string_view clip) const {
    return std::any_of(playing.begin(), playing.end(), [&](const Playing& one) { return one.clip == clip; });
}

void ClipPlayer::CrossFade(std::string_view clip, float fade) {
    if (!Has(clip)) return;
    queue.clear();
    // One that plays already goes on where it is.
    Playing next{std::string(clip)};
    std::erase_if(playing, [&](const Playing& one) {
        if (one.clip == clip && one.fadesOutIn < 0) next.time = fade > 0 ? one.time : 0;
        return one.clip == clip || fade <= 0;
    });
    for (Playing& one : playing) {
        if (one.fadesOutIn < 0) one.fadesOutIn = fade;
    }
    if (next.time == 0) Show(*clips->Find(clip));
    playing.push_back(std::move(next));
}

void ClipPlayer::Show(const Clips::Clip& clip) {
    std::vector<Stand> stands;
    const auto add = [&](const std::string& limb) {
        const auto isThat = [&](const Stand& stand) { return stand.limb == limb; };
        if (std::none_of(stands.begin(), stands.end(), isThat)) stands.push_back({limb, PoseOf(limb)});
    };
    for (const Stand& stand : before) {
        if (shownTime < usualWay) add(stand.limb);
    }
    for (const Motion& motion : shown ? shown->motions : std::vector<Motion>()) add(motion.limb);
    before = std::move(stands);
    shown = &clip;
    shownTime = 0;
}

Pose ClipPlayer::PoseOf(std::string_view limb, float ago) const {
    if (!shown) return {};
    const float time = std::max(shownTime - ago, 0.f);
    const Motion* const motion = shown->Find(limb);
    const Pose pose =
        motion ? motion->At(shown->isLoop ? std::fmod(time, shown->length) : time, shown->isLoop ? shown->length : 0)
               : Pose();
    const float first = motion ? motion->keys.front().at : 0, way = first > 0 ? std::max(first, shortestWay) : usualWay;
    if (time >= way) return pose;
    const float part = Eased(motion ? motion->keys.front().ease : Motion::Ease::Smooth, time / way);
    for (const Stand& stand : before) {
        if (stand.limb == limb) return Mix(stand.pose, pose, part);
    }
    return Mix({}, pose, part);
}

void ClipPlayer::CrossFadeQueued(std::string_view clip, float fade) {
    if (Has(clip)) queue.push_back({std::string(clip), fade});
}

void ClipPlayer::Stop() {
    playing.clear();
    queue.clear();
}

void ClipPlayer::AddEvent(std::string_view clip, float time, std::string message) {
    if (Has(clip)) clips->Find(clip)->events.push_back({time, std::move(message), TheWorld().SceneLoads()});
}

void ClipPlayer::Advance(float seconds) {
    if (shown) shownTime += seconds * SpeedOf(shown->name);
    if (shown && shown->isLoop && shownTime >= 2 * shown->length) shownTime -= shown->length;
    std::vector<std::string> messages;
    for (Playing& one : playing) {
        const Clips::Clip* const clip = clips->Find(one.clip);
        const float from = one.time;
        one.time += seconds * SpeedOf(one.clip);
        const auto pass = [&](float begin, float end) {
            for (const Clips::Event& event : clip->events) {
                const bool isInForce = event.sceneLoads < 0 || event.sceneLoads == TheWorld().SceneLoads();
                if (isInForce && event.time >= begin && event.time < end) messages.push_back(event.message);
            }
        };
        if (clip->isLoop && one.time >= clip->length) {
            pass(from, clip->length);
            one.time = std::fmod(one.time, clip->length);
            pass(0, one.time);
        } else {
            pass(from, one.time);
        }
        if (one.fadesOutIn >= 0) one.fadesOutIn = std::max(one.fadesOutIn - seconds, 0.f);
    }
    std::erase_if(playing, [&](const Playing& one) {
        const Clips::Clip* const clip = clips->Find(one.clip);
        return one.fadesOutIn == 0 || (!clip->isLoop && one.time >= clip->length);
    });
    if (playing.empty() && !queue.empty()) {
        const Queued next = queue.front();
        const std::vector<Queued> rest(queue.begin() + 1, queue.end());
        CrossFade(next.clip, next.fade);
        queue = rest;
    }
    for (const std::string& message : messages) node.Send(message);
}

void AdvanceClips() {
    for (const Ref<ClipPlayer>& player : std::vector(activePlayers.All())) {
        if (player && player->IsPlaying()) player->Advance(Time().delta);
    }
}

}  // namespace engine
