#include "engine/ClipPlayer.h"

#include <algorithm>
#include <cmath>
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

constexpr float shortestClip = 0.01f;  // seconds; loops go round so often at most

/// Adds what a <pose> says of each limb. Those that it doesn't name wait for a pose that holds.
class PoseReader {
public:
    PoseReader(const std::string& file, Clips::Clip& clip, const Node& node) : file(file), clip(clip), node(node) {}

    void Read(const pugi::xml_node& pose) {
        float at = 0;
        if (!ReadValue(at, pose.attribute("at").value(), node) || at < 0) return Complain(pose.attribute("at"));
        const std::string_view ease = pose.attribute("ease").value();
        for (const pugi::xml_attribute& limb : pose.attributes()) {
            const std::string_view name = limb.name();
            if (name == "at" || name == "ease" || name == "hold") continue;
            std::vector<float> numbers;
            const auto key = ReadValue(numbers, limb.value(), node) ? ReadKey(at, ease, numbers) : std::nullopt;
            if (!key || !Add(name, *key)) Complain(limb);
        }
        if (!pose.attribute("hold").as_bool()) return;
        held = at;
        for (Motion& motion : clip.motions) {
            if (motion.keys.back().at >= at) continue;
            motion.keys.push_back(motion.keys.back());
            motion.keys.back().at = at;
        }
    }

private:
    bool Add(std::string_view limb, const Motion::Key& key) {
        auto motion = std::ranges::find(clip.motions, limb, &Motion::limb);
        if (motion == clip.motions.end()) motion = clip.motions.insert(motion, {std::string(limb), held, {}});
        if (!motion->keys.empty() && motion->keys.back().at >= key.at) return false;
        motion->keys.push_back(key);
        return true;
    }
    void Complain(const pugi::xml_attribute& attribute) {
        log::Error("{}: a pose of {} can't have {}=\"{}\"", file, clip.name, attribute.name(), attribute.value());
    }

    const std::string& file;
    Clips::Clip& clip;
    const Node& node;
    float held = 0;
};

bool ReadClips(Clips& clips, const std::string& path, const Node& from) {
    const auto file = ContentFile(path, {".xml"});
    pugi::xml_document document;
    if (!file || !document.load_file(file->c_str())) return false;
    for (const pugi::xml_node& element : document.document_element().children("clip")) {
        Clips::Clip clip;
        clip.name = element.attribute("name").value();
        clip.isLoop = element.attribute("loop").as_bool();
        if (!ReadValue(clip.length, element.attribute("length").as_string("1"), from) || clip.length < shortestClip) {
            log::Error("{}: {} can't last {} s", path, clip.name, element.attribute("length").value());
            continue;
        }
        PoseReader reader(path, clip, from);
        for (const pugi::xml_node& pose : element.children("pose")) reader.Read(pose);
        clips.Add(std::move(clip));
    }
    return true;
}

}  // namespace

bool Clips::Event::IsInForce() const { return sceneLoads < 0 || sceneLoads == TheWorld().SceneLoads(); }

void Clips::Clip::Add(Event event) {
    std::erase_if(events, [](const Event& old) { return !old.IsInForce(); });
    events.insert(std::ranges::upper_bound(events, event.time, {}, &Event::time), std::move(event));
}

const Motion* Clips::Clip::Find(std::string_view limb) const {
    const auto found = std::ranges::find(motions, limb, &Motion::limb);
    return found == motions.end() ? nullptr : &*found;
}

Clips::Clip* Clips::Find(std::string_view name) {
    const auto found = std::ranges::find(all, name, &Clip::name);
    return found == all.end() ? nullptr : &*found;
}

void Clips::Add(Clip clip) {
    std::erase_if(all, [&](const Clip& old) { return old.name == clip.name; });
    all.push_back(std::move(clip));
}

bool ReadValue(std::shared_ptr<Clips>& clips, std::string_view text, const Node& from) {
    clips = std::make_shared<Clips>();
    std::istringstream entries{std::string(text)};
    for (std::string entry; std::getline(entries, entry, ',');) {
        std::istringstream words(entry);
        Clips::Clip clip;
        if (!(words >> clip.name)) return false;
        if (clip.name.find('/') != clip.name.npos) {
            if (!ReadClips(*clips, clip.name, from)) return false;
            continue;
        }
        if (!(words >> clip.length) || clip.length < shortestClip) return false;
        for (std::string word; words >> word;) {
            const std::size_t at = word.find('@');
            float time = 0;
            if (word == "loop") {
                clip.isLoop = true;
            } else if (at != word.npos && ReadValue(time, std::string_view(word).substr(at + 1), from)) {
                clip.Add({time, word.substr(0, at), -1});
            } else {
                return false;
            }
        }
        clips->Add(std::move(clip));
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

float ClipPlayer::Length(std::string_view clip) const { return Has(clip) ? Find(clip)->length : 0; }

float ClipPlayer::SpeedOf(const Clip* clip) const {
    const auto found = std::ranges::find(speeds, clip, &Speed::clip);
    return found == speeds.end() ? 1 : found->speed;
}

void ClipPlayer::SetSpeed(std::string_view name, float speed) {
    const Clip* const clip = Find(name);
    if (!clip) return;
    std::erase_if(speeds, [&](const Speed& old) { return old.clip == clip; });
    speeds.push_back({clip, speed});
}

bool ClipPlayer::IsPlaying(std::string_view clip) const {
    return std::ranges::any_of(playing, [&](const Playing& one) { return one.clip->name == clip; });
}

void ClipPlayer::CrossFade(std::string_view name, float fade) {
    const Clip* const clip = Find(name);
    if (!clip) return;
    queue.clear();
    Start(*clip, fade);
}

void ClipPlayer::CrossFadeQueued(std::string_view name, float fade) {
    if (const Clip* const clip = Find(name)) queue.push_back({clip, fade});
}

void ClipPlayer::Start(const Clip& clip, float fade) {
    // One that plays already goes on where it is.
    Playing next{&clip};
    std::erase_if(playing, [&](const Playing& one) {
        if (one.clip == &clip && one.fadesOutIn < 0 && fade > 0) next.time = one.time;
        return one.clip == &clip || fade <= 0;
    });
    for (Playing& one : playing) {
        if (one.fadesOutIn < 0) one.fadesOutIn = fade;
    }
    if (next.time == 0) Show(clip);
    playing.push_back(next);
}

void ClipPlayer::Stop() {
    playing.clear();
    queue.clear();
    isFrozen = true;
}

void ClipPlayer::AddEvent(std::string_view clip, float time, std::string message) {
    if (Has(clip)) Find(clip)->Add({time, std::move(message), TheWorld().SceneLoads()});
}

// ---- the pose

void ClipPlayer::Show(const Clip& clip) {
    std::vector<Stand> stands;
    const auto add = [&](const std::string& limb) {
        if (std::ranges::find(stands, limb, &Stand::limb) == stands.end()) stands.push_back({limb, PoseOf(limb)});
    };
    if (shownTime < usualWay) {
        for (const Stand& stand : before) add(stand.limb);
    }
    if (shown) {
        for (const Motion& motion : shown->motions) add(motion.limb);
    }
    before = std::move(stands);
    shown = &clip;
    shownTime = 0;
    isFrozen = false;
}

Pose ClipPlayer::PoseOf(std::string_view limb, float ago) const {
    if (!shown) return {};
    const double time = std::max(shownTime - ago, 0.0);
    const Motion* const motion = shown->Find(limb);
    Pose pose;
    float wait = 0, way = usualWay;
    Motion::Ease ease = Motion::Ease::Smooth;
    if (motion) {
        pose = shown->isLoop ? motion->At(float(std::fmod(time, shown->length)), shown->length)
                             : motion->At(float(time), 0);
        const Motion::Key& first = motion->keys.front();
        wait = motion->waits;
        ease = first.ease;
        if (first.at > 0) way = std::max(first.at - wait, shortestWay);
    }
    if (time >= wait + way) return pose;
    const float part = Eased(ease, std::max(float(time) - wait, 0.f) / way);
    const auto stood = std::ranges::find(before, limb, &Stand::limb);
    return Mix(stood == before.end() ? Pose() : stood->pose, pose, part);
}

// ---- time

void ClipPlayer::Pass(Playing& one, float seconds, std::vector<std::string>& messages) {
    float from = one.time;
    one.time += seconds;
    while (true) {
        const bool isAtEnd = one.time >= one.clip->length;
        for (const Clips::Event& event : one.clip->events) {
            const bool isPassed = event.time >= from && (isAtEnd || event.time < one.time);
            if (isPassed && event.IsInForce()) messages.push_back(event.message);
        }
        if (!isAtEnd || !one.clip->isLoop) return;
        one.time -= one.clip->length;
        from = 0;
    }
}

void ClipPlayer::Advance(float seconds) {
    if (shown && !isFrozen) shownTime += seconds * SpeedOf(shown);
    if (playing.empty()) return;
    std::vector<std::string> messages;
    for (Playing& one : playing) {
        Pass(one, seconds * SpeedOf(one.clip), messages);
        if (one.fadesOutIn >= 0) one.fadesOutIn = std::max(one.fadesOutIn - seconds, 0.f);
    }
    std::erase_if(playing, [&](const Playing& one) {
        return one.fadesOutIn == 0 || (!one.clip->isLoop && one.time >= one.clip->length);
    });
    if (playing.empty() && !queue.empty()) {
        const Queued next = queue.front();
        queue.erase(queue.begin());
        Start(*next.clip, next.fade);
    }
    for (const std::string& message : messages) {
        if (!IsDestroyed() && IsActive()) node.Send(message);
    }
}

void AdvanceClips() {
    for (const Ref<ClipPlayer>& player : std::vector(activePlayers.All())) {
        if (player && player->IsActive()) player->Advance(Time().delta);
    }
}

}  // namespace engine
