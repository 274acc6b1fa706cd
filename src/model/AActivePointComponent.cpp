#include "model/AActivePointComponent.h"

#include <fmt/format.h>

#include "core/TextFormat.h"
#include "core/typeParser.h"
#include "engine/Log.h"
#include "protocol/activities.h"

std::string AActivePoint::ToDBString() const { return fmt::format("{}:{}", data->m_iID, FinishedTimes); }

std::optional<AActivePoint> AActivePointComponent::LookupActivePointByID(int iID) const {
    const int* const times = FindIn(finishedTimes, iID);
    const AActivePointData* const data = AActivePointDataLoader::Instance().LookupActivePointData(iID);
    if (!times || !data) return {};
    return AActivePoint{data, *times};
}

std::vector<AActivePoint> AActivePointComponent::LookupAllActivePoint() const {
    std::vector<AActivePoint> points;
    for (const AActivePointData& data : AActivePointDataLoader::Instance().AllActivePointData()) {
        points.push_back(LookupActivePointByID(data.m_iID).value_or(AActivePoint{&data}));
    }
    return points;
}

std::vector<AActivePointReward> AActivePointComponent::LookupAllActivePointPReward() const {
    std::vector<AActivePointReward> all;
    for (const AActivePointRewardData& data : AActivePointDataLoader::Instance().AllActivePointRewardData()) {
        all.push_back({&data, IsGettedReward(data.m_iID)});
    }
    return all;
}

int AActivePointComponent::CurrentActivePoint() const {
    int sum = 0;
    for (const AActivePointData& data : AActivePointDataLoader::Instance().AllActivePointData()) {
        const auto point = LookupActivePointByID(data.m_iID);
        if (point && point->IsFinished()) sum += data.m_iAddActivePoint;
    }
    return sum;
}

int AActivePointComponent::TotalActivePoint() const {
    int sum = 0;
    for (const AActivePointData& data : AActivePointDataLoader::Instance().AllActivePointData()) {
        sum += data.m_iAddActivePoint;
    }
    return sum;
}

void AActivePointComponent::ActivePointFromDBString(std::string_view dbString) {
    const auto sections = typeParser::Split(dbString, '|');
    if (sections.size() != 2) return;
    finishedTimes.clear();
    rewards.clear();
    for (const std::string_view record : typeParser::Split(sections[0], ',')) {
        const std::vector<int> numbers = typeParser::StringToArray(record, ':');
        if (numbers.size() >= 2) finishedTimes.try_emplace(numbers[0], numbers[1]);
    }
    for (const int reward : typeParser::StringToArray(sections[1], ',')) rewards.insert(reward);
}

void AActivePointComponent::OnReceiveActivePointReward(const GCActivePointRewardResult& result) {
    if (result.eResult == GCActivePointRewardResult::EAPRewardResult::Success) rewards.insert(result.iRewardID);
}

void AActivePointComponent::PrintStatus() const {
    using engine::log::Info;
    Info("CurrentActivePoint:{}", CurrentActivePoint());
    Info("TotalActivePoint:{}", TotalActivePoint());
    Info("All Working and Worked Task:");
    for (const auto& [id, times] : finishedTimes) {
        if (LookupActivePointByID(id)) Info("APID:{}, FinishedTimes:{}", id, times);
    }
    Info("Getted Reward:");
    for (const int reward : rewards) Info("{}", reward);
    Info("All Task:");
    for (const auto& [data, times] : LookupAllActivePoint()) {
        Info("APID:{}, FinishedTimes:{}/{}, Behavior:{}, AP:{}", data->m_iID, times, data->m_iTimes, data->m_sBehavior,
             data->m_iAddActivePoint);
    }
    Info("All Reward:");
    for (const auto& [data, isTaken] : LookupAllActivePointPReward()) {
        Info("ID:{}, NeedAP:{}, ContentID:{}, Amount:{}, Getted:{}", data->m_iID, data->m_iActivePoint,
             data->m_iContentID, data->m_iAmount, ToText(isTaken));
    }
}
