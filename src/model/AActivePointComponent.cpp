#include "model/AActivePointComponent.h"

#include "core/typeParser.h"

std::vector<AActivePoint> AActivePointComponent::LookupAllActivePoint() const {
    std::vector<AActivePoint> points;
    for (const AActivePointData& data : AActivePointDataLoader::Instance().AllActivePointData()) {
        points.push_back({&data, ValueIn(finishedTimes, data.m_iID)});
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
    for (const AActivePoint& point : LookupAllActivePoint()) {
        if (finishedTimes.contains(point.data->m_iID) && point.IsFinished()) sum += point.data->m_iAddActivePoint;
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
