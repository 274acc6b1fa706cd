// What there is to know of a piece of equipment, and the button that puts it on or takes it off. Whoever opens it adds
// a Data_Item in the same call; its Id is 1 when the piece lies in the bag, 0 when it is worn, and anything else when
// it is only shown.
#pragma once

#include "model/AEquip.h"
#include "ui/screens/character/UI_Tip.h"

class UI_Tooltip_Equip : public UI_Tip {
public:
    void ShowBtn(bool isShown) { Show("Buttons", isShown); }

    void FirstFrame() override;

private:
    void Init(const AEquip& equip, int source);
    void InitWithContent(const AEquipContent& content);
    void ShowHead(const AEquipContent& content, EPropQuality quality, int frame, int strengthenLevel,
                  engine::Color name, engine::Color top);
    void ShowGems(const AEquip& equip);
    void OnBtnClick();
    void OnShowEquip();
};
