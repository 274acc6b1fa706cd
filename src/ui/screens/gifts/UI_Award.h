// Tells what the player gets. Whoever opens it says what comes of the confirmation.
#pragma once

#include "ui/framework/UI_Base.h"

struct Award {
    std::string name;  // of its picture
    int num = 0;
    int level = 0;  // 0: none
};

class UI_Award : public UI_Base {
public:
    static void CreateAwardWnd(const Award& award, engine::Binding<> confirm);
    /// Large numbers are shortened here.
    static void CreateAwardWnd(const std::vector<Award>& awards, engine::Binding<> confirm);

    /// One more, as these texts say.
    void AddAward(const std::string& icon, const std::string& count, const std::string& level);
    void AddAwardByID(const std::vector<ItemInfo>& items);

    void FirstFrame() override;

private:
    static void Open(const std::vector<Award>& awards, engine::Binding<> confirm, std::string (*textOf)(std::int64_t));
    void OnConfirm();

    std::size_t added = 0;
    engine::Binding<> confirmFunc;
};
