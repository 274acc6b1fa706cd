/*
 * Finds the first rank, in list order, whose bounds include the honour value.
 */
#include "data/Honours.h"

const APVPHonorData* TemplateJunxian::GetRank(int iHonorValue) const {
    for (const APVPHonorData& rank : ranks) {
        if (rank.m_iMinHonor <= iHonorValue && iHonorValue <= rank.m_iMaxHonor) return &rank;
    }
    return nullptr;
}
