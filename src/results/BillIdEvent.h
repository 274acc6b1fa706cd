// The value of the events by which the payment learns what became of an order.
#pragma once

#include <string>

struct BillIdEvent {
    int eResult = 0;  // as the server gave it
    std::string billId;
    int productId = 0, productNum = 0;
};
