#include "Rules.h"

using namespace ParamNameDefs;

namespace {

GCSellPropResultData SellProp(Player& player, const CGSellPropRequestData& request) {
    const ABagCell* const cell = player.avatar.inventoryComponentClient.GetCellByPosition(request.iPosition);
    const AContentBase* const item =
        cell ? APropDataLoader::Instance().FindContentByContentID(cell->ContentID) : nullptr;
    if (!item || !item->m_bCanSell || !player.TakeItemAt(request.iPosition, request.iCount)) return {};
    const int income = item->m_iSellPrice * request.iCount;
    player.avatar.SetParamValue(Gold, player.avatar.GetGold() + income);
    return {income};
}

GCSuitListResult SuitList(Player&, const CGSuitListRequest&) { return {}; }

const Rules rules{SellProp, SuitList};

}  // namespace
