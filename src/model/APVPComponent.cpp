#include "model/APVPComponent.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/InitValueDefs.h"
#include "core/TextFormat.h"
#include "core/typeParser.h"
#include "engine/Log.h"

std::string HistoryItem::ToDBString() const {
    return fmt::format("{},{},{}", m_iFightTime, m_iOpponentID, int(m_bWin));
}

APVPComponent::APVPComponent(const AGameObj& owner) : owner(owner) {}

int APVPComponent::GetHonorFightTimes() const {
    return GetHonorFightBuyTimes() - owner.GetIntParamValue(ParamNameDefs::PVPHonorFightTimes) +
           InitValueDefs::PVPFreeHonorFightNum;
}

std::vector<HistoryItem> APVPComponent::GetHistoryItems() const {
    std::vector<HistoryItem> history;
    const std::string text = owner.GetStringParamValue(ParamNameDefs::PVPHistory);
    for (const std::string_view record : typeParser::Split(text, ';')) {
        const std::string_view trimmed = typeParser::Trim(record);
        if (trimmed.empty() || trimmed == "System.Object") continue;  // so servers write a value never set
        HistoryItem& item = history.emplace_back();
        const auto parts = typeParser::Split(record, ',');
        if (parts.size() == 3) {
            item.m_iFightTime = typeParser::Int64Parse(parts[0], -1);
            item.m_iOpponentID = typeParser::Int64Parse(parts[1], -1);
            item.m_bWin = typeParser::intParse(parts[2], -1) == 1;
        }
        item.m_sOpponentName = LookupNickNameByID(item.m_iOpponentID);
    }
    std::ranges::stable_sort(history, std::greater(), &HistoryItem::m_iFightTime);
    return history;
}

std::string APVPComponent::LookupNickNameByID(std::int64_t iAvatarID) const {
    const auto name = names.find(iAvatarID);
    return name == names.end() ? std::to_string(iAvatarID) : name->second;
}

void APVPComponent::AddNickName(std::int64_t iAvatarID, const std::string& sNickName) {
    names.try_emplace(iAvatarID, sNickName);
}

void APVPComponent::PrintStatus() const {
    using engine::log::Info;
    Info("My Status:");
    const std::pair<const char*, int> counts[] = {{"TotalTimes", GetTotalTimes()},
                                                  {"WinTimes", GetWinTimes()},
                                                  {"ContinueWinTimes", GetContinueWinTimes()},
                                                  {"EscapeTimes", GetEscapeTimes()},
                                                  {"HonorValue", GetHonorValue()},
                                                  {"HonorFightTimes", GetHonorFightTimes()},
                                                  {"HonorFightBuyNum", GetHonorFightBuyTimes()}};
    for (const auto& [name, count] : counts) Info("{}:{}", name, count);
    for (const HistoryItem& item : GetHistoryItems()) {
        Info("Time:{}, ID:{}, Name:{}, Win:{}", item.m_iFightTime, item.m_iOpponentID, item.m_sOpponentName,
             ToText(item.m_bWin));
    }
}
