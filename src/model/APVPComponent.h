// The record of an avatar against other players.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "model/AGameObj.h"

struct HistoryItem {
    std::int64_t m_iFightTime = 0, m_iOpponentID = 0;
    bool m_bWin = false;
    std::string m_sOpponentName;

    std::string ToDBString() const;
};

class APVPComponent {
public:
    explicit APVPComponent(const AGameObj& owner);

    int GetTotalTimes() const { return owner.GetIntParamValue(ParamNameDefs::PVPTotalTimes); }
    int GetWinTimes() const { return owner.GetIntParamValue(ParamNameDefs::PVPWinTimes); }
    int GetContinueWinTimes() const { return owner.GetIntParamValue(ParamNameDefs::PVPContinueWinTimes); }
    int GetEscapeTimes() const { return owner.GetIntParamValue(ParamNameDefs::PVPEscapeTimes); }
    int GetHonorValue() const { return owner.GetIntParamValue(ParamNameDefs::PVPHonorValue); }
    int GetHonorFightBuyTimes() const { return owner.GetIntParamValue(ParamNameDefs::PVPHonorFightBuyNum); }
    /// Fights for honour that are left today.
    int GetHonorFightTimes() const;

    /// The last fights, the latest first. An opponent without a name goes by his number.
    std::vector<HistoryItem> GetHistoryItems() const;
    /// The first name of each counts.
    void AddNickName(std::int64_t iAvatarID, const std::string& sNickName);
    std::string LookupNickNameByID(std::int64_t iAvatarID) const;
    /// For testers, in the log.
    void PrintStatus() const;

private:
    const AGameObj& owner;
    std::unordered_map<std::int64_t, std::string> names;
};
