// Titles, ranks of honour, and the contest for the throne.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/DataSet.h"

// Parameters sit in two places, a single name with its value and a list of such pairs; whoever
// reads one has not seen the other.
struct ATitleData {
    int id = 0;
    std::string sName, sDes, sDetailDes;
    int type = 0;
    std::string sParamName;
    int iParamValue = 0;
    std::string sIcon, sBorder;
    std::vector<std::pair<std::string, int>> lPlusParams;
};
// The loader is itself the collection of rows, so allData returns the object and copies nothing.
struct ATitleDataLoader : Rows<ATitleData>, Registry<ATitleDataLoader> {
    const ATitleDataLoader& allData() const { return *this; }
    const ATitleData* GetDataByID(int id) const { return Find(id); }
};

struct APVPHonorData {
    int m_iMinHonor = 0, m_iMaxHonor = 0;  // both included
    std::string m_sMilitaryRank, m_sMilitaryResource;
    int m_iDropID = 0;
};
// The list is public and filled from outside. Its order matters where ranges overlap, because
// GetRank takes the first match.
struct TemplateJunxian : Registry<TemplateJunxian> {
    std::vector<APVPHonorData> ranks;
    const std::vector<APVPHonorData>& GetAllPVPHonor() const { return ranks; }
    /// Nothing when no rank has that honour.
    const APVPHonorData* GetRank(int iHonorValue) const;
};

/// The present king.
struct AKingData {
    // Until something fills the record, the numbers are zero and the name is empty.
    std::int64_t kingID = 0;
    std::string kingName;
    int kingContentID = 0, kingCurSuit1 = 0, kingCurSuit2 = 0, kingWing = 0;
    int kingDefensed = 0, flowerNum = 0, eggNum = 0, kingGeneration = 0;
    bool isBetrayedKing = false;
};
struct AKingGameCheckData {
    int id = 0, rewardID = 0, rewardNum = 0;
};
// Awards are looked up by the row's own id, not by rewardID.
struct TemplateKingAward : Rows<AKingGameCheckData>, Registry<TemplateKingAward> {
    const AKingGameCheckData* GetKingAward(int Id) const { return Find(Id); }
};
/// For the server; no table of this client fills it.
struct AKingGameRankRewardData {
    int id = 0, dropID = 0;
    std::vector<std::pair<int, int>> lItems;
};
// Adds no lookup of its own; readers use what Rows offers.
struct AKingGameRankRewardLoader : Rows<AKingGameRankRewardData>, Registry<AKingGameRankRewardLoader> {};
