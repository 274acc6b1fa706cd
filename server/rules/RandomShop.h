// Goods that are drawn for each player: every hour, or when he pays for it.
#pragma once

namespace RandomShop {

/// Brings new goods to those whose hour is over.
void Tick();

}  // namespace RandomShop
