// The money that shops take. Their results have the same names for what a player lacks.
#pragma once

#include <optional>

#include "data/ParamNameDefs.h"
#include "data/Shops.h"

template <class EResult>
struct Currency {
    ParamName purse;
    EResult shortage;
};

/// Nothing when goods of that cost type are paid with items.
template <class EResult>
std::optional<Currency<EResult>> CurrencyOf(int costType) {
    switch (EMoneyType(costType)) {
        case EMoneyType::Diamond: return {{ParamNameDefs::Money, EResult::NotEnoughMoney}};
        case EMoneyType::Gold: return {{ParamNameDefs::Gold, EResult::NotEnoughGold}};
        case EMoneyType::Prestige: return {{ParamNameDefs::Prestige, EResult::NotEnoughPrestige}};
        case EMoneyType::Cookie: return {{ParamNameDefs::Cookie, EResult::NotEnoughCookie}};
        default: return {};
    }
}
