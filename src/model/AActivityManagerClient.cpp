#include "model/AActivityManagerClient.h"

#include <fmt/chrono.h>

#include <algorithm>

#include "core/ApiDateTime.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "protocol/activities.h"
#include "protocol/towers.h"

AActivityManagerClient::AActivityManagerClient(AAvatarClient& me) : me(me) {}

std::vector<AActivityClient> AActivityManagerClient::AllActivities() const {
    std::vector<AActivityClient> all;
    for (const AActivityData& data : AActivityDataLoader::Instance().AllData()) {
        if (const auto activity = GetActivityByType(data.m_eType)) all.push_back(*activity);
    }
    return all;
}

std::optional<AActivityClient> AActivityManagerClient::GetActivityByType(EActivity type) const {
    const AActivityData* const data = AActivityDataLoader::Instance().Find(type);
    if (!data || type <= EActivity::Start || type == EActivity::KingGame || type >= EActivity::Num) return {};
    return AActivityClient{data, ValueIn(sections, type, EActivitySection::Wait)};
}

std::string AActivityManagerClient::HourOf(EActivity type) {
    return fmt::format("{:%H:%M}", ApiDateTime::TimeFromSeconds(OpeningOf(type, ATimeManagerClient::TotalSeconds())));
}

std::optional<GCAnnouncementNotify> AActivityManagerClient::OnReceiveActivityInform(const GCActivityInform& inform) {
    using enum GCActivityInform::EGCActivityInform;
    const auto type = EActivity(inform.iActivityID);
    const auto activity = GetActivityByType(type);
    if (!activity) return {};
    using Announcement = std::optional<GCAnnouncementNotify>;
    const auto announce = [](const std::string& text, std::vector<std::string> args = {}) {
        if (text.empty()) return Announcement();
        return Announcement({GCAnnouncementNotify::EType::top, text, std::move(args)});
    };
    switch (GCActivityInform::EGCActivityInform(inform.iState)) {
        case End: sections[type] = EActivitySection::Wait; return announce(activity->data->m_sEndAnnounceContent);
        case Prepare:
            sections[type] = EActivitySection::Preparing;
            return announce(activity->data->m_sPrepareAnnounceContent, {std::to_string(inform.iArg)});
        case Start:
            sections[type] = EActivitySection::Running;
            return announce(activity->data->m_sStartAnnounceContent);
        case EndPrepare: return announce(activity->data->m_sEndPrepareAnnounceContent, {std::to_string(inform.iArg)});
    }
    return {};
}

void AActivityManagerClient::OnSetWorldBossColdTime(int seconds) {
    reviveSecond = seconds;
    coldTimeEnd = ATimeManagerClient::TotalSeconds();
}

int AActivityManagerClient::GetWorldBossColdTime() const {
    return int(coldTimeEnd + reviveSecond - ATimeManagerClient::TotalSeconds());
}

void AActivityManagerClient::OnWorldBossBuyBuff(int times) {
    iBuyTime = times;
    const AWorldBossBuffData* const buffs = AWorldBossBuffDataLoader::Instance().GetData(times);
    if (!buffs) return engine::log::Debug("null world boss buff data {}", times);
    for (const int buffID : buffs->lBuffID) me.buffComponent.AddBuff(buffID);
}

int AActivityManagerClient::GetWorldBossBuyTime() const {
    return AWorldBossBuffDataLoader::Instance().GetData(iBuyTime) ? iBuyTime : 0;
}

void AActivityManagerClient::SetMultiPkAvatars(const GCMultiPkInform& avatarInform) {
    const bool isFirst = std::ranges::find(avatarInform.avatarsCamp1, me.AvatarID,
                                           &GCCheckAvatarParamNotify::avatarID) != avatarInform.avatarsCamp1.end();
    myCamp = isFirst ? 0 : 1;
    me.camp = myCamp + 1;
    campMates.clear();
    campOthers.clear();
    for (const auto& info : avatarInform.avatarsCamp1) AddFighter(info, isFirst, 1);
    for (const auto& info : avatarInform.avatarsCamp2) AddFighter(info, !isFirst, 2);
}

void AActivityManagerClient::AddFighter(const GCCheckAvatarParamNotify& info, bool isMate, int camp) {
    auto& fighters = isMate ? campMates : campOthers;
    if (std::ranges::find(fighters, info.avatarID, &GCCheckAvatarParamNotify::avatarID) != fighters.end()) return;
    fighters.push_back(info);
    if (info.avatarID != me.AvatarID) me.otherAvatarComponentClient.AddAvatar(info)->camp = camp;
}

void AActivityManagerClient::OnQuitMultiPk() {
    campMates.clear();
    campOthers.clear();
    myCamp = 0;
    camp1Score = camp2Score = 0;
    myData.reset();
}

/// Whoever has left his camp meets his mates of then as enemies.
bool AActivityManagerClient::CheckIsMyCamp(std::int64_t avatarID) const {
    return me.camp != 0 &&
           std::ranges::find(campMates, avatarID, &GCCheckAvatarParamNotify::avatarID) != campMates.end();
}

void AActivityManagerClient::OnReceiveTowerPvpData(const GCPvpTowerResultInform& resultInform) {
    for (const auto* const datas : {&resultInform.datas1, &resultInform.datas2}) {
        const auto mine = std::ranges::find(*datas, me.AvatarID, &PvpTowerData::avatarID);
        if (mine != datas->end()) myData = *mine;
    }
    camp1Score = resultInform.campScore1;
    camp2Score = resultInform.campScore2;
}

const PvpTowerData& AActivityManagerClient::OnGetMyData() {
    if (!myData) myData = PvpTowerData{.avatarID = me.AvatarID};
    return *myData;
}
