// Events that carry more than a value.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/EventDefs.h"
#include "core/EventListener.h"
#include "engine/Math.h"

enum class TIPTYPE {
    NORMAL = 0,     // a dialog to confirm or cancel
    BAG = 1,        // nothing
    CommonTip = 2,  // a line of the notice
    FightPowerTip = 3,
    HideConfirm = 4,  // the dialog without its confirm button
    SimpleText = 5,   // a line of the notice, as it stands
};

/// Asks for a tip or a dialog.
struct SystemTipEvent : EventBase {
    using Function = engine::Binding<>;

    SystemTipEvent(TIPTYPE tipType, std::string tip, Function confirmFunc, Function cancelFunc,
                   std::vector<std::string> args)
        : sTips(std::move(tip)),
          sTipsArg(std::move(args)),
          eTipType(tipType),
          confirmFunc(std::move(confirmFunc)),
          cancelFunc(std::move(cancelFunc)) {}
    explicit SystemTipEvent(TIPTYPE tipType, std::string tip, Function confirmFunc = {},
                            std::vector<std::string> args = {})
        : SystemTipEvent(tipType, std::move(tip), std::move(confirmFunc), {}, std::move(args)) {}
    explicit SystemTipEvent(std::string tip, Function confirmFunc = {}, std::vector<std::string> args = {})
        : SystemTipEvent(TIPTYPE::NORMAL, std::move(tip), std::move(confirmFunc), {}, std::move(args)) {}

    std::string sTips;                  // a key of the localised texts; for SimpleText the text itself
    std::vector<std::string> sTipsArg;  // for the places in the text
    TIPTYPE eTipType;
    Function confirmFunc, cancelFunc;
};

enum class MBType { OK = 1, YESNO = 2 };

struct MessageBoxEvent : EventBase {
    MessageBoxEvent(MBType mbType, std::string content, engine::Binding<> yesCB, engine::Binding<> noCB,
                    std::vector<std::string> args)
        : content(std::move(content)),
          args(std::move(args)),
          mbType(mbType),
          yesCB(std::move(yesCB)),
          noCB(std::move(noCB)) {}

    std::string content;  // a key of the localised texts
    std::vector<std::string> args;
    MBType mbType;
    engine::Binding<> yesCB, noCB;
};

/// Asks for the dialog that buys on the spot what the player lacks.
struct FastBuyEvent : EventBase {
    enum class BuyType { None, BuyItemType, ElitelBuyType, DevilBuyType };

    FastBuyEvent(BuyType buyType, int count) : buyType(buyType), wantBuycount(count) {}

    BuyType buyType;
    int itemId = 0;  // for BuyItemType
    int wantBuycount;
    std::string title;
};

/// A line that somebody said.
struct ChatEvent : EventBase {
    std::int32_t eChannel = 0;  // CGChatRequestData::EChannel
    std::string sContent;
    std::int64_t avatarID = 0;
    std::string sSenderName;
    std::string sReceiverName;
    std::int64_t receiverID = 0;
};

/// An avatar came into sight, left it, or moves. It travels as the value of a "ComeInCityEvent".
struct ComeInCityEvent {
    bool InCity = false, OutCity = false;
    int cityId = 0;
    engine::Vector3 position;
    std::int64_t SourceId = 0;
    engine::Vector3 rotation;
    bool isMoving = false;
};
