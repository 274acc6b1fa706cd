#include "ui/screens/company/UI_CheckAvatarInfo.h"

#include "actors/ModelManager.h"
#include "data/ItemRules.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/duels.h"
#include "protocol/people.h"
#include "results/Tips.h"
#include "toolkit/Markup.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_SystemTip.h"

namespace {

template <class Value>
Value At(const std::vector<Value>& values, std::size_t place) {
    return place < values.size() ? values[place] : Value();
}

/// Of the player's own pieces the client knows what has become of them.
int FrameOf(std::int64_t itemID, const AContentBase& item) {
    const auto equip = AEquipmentManagerClient::Instance().GetEquipByID(itemID);
    if (!equip || !equip->equipContent()) return StaticFuns::GetFrame(item);
    return StaticFuns::GetFrame(*equip->equipContent(), equip->GetQuality());
}

std::int64_t WingOf(const GCCheckAvatarParamNotify& info) {
    std::int64_t wing = 0;
    for (const std::int64_t content : info.lEquipContents) {
        const auto* const equip = APropDataLoader::Instance().Find<AEquipContent>(content);
        if (equip && equip->m_eEquipType == EEquipType::wing) wing = content;
    }
    return wing;
}

}  // namespace

void UI_CheckAvatarInfo::Declare(engine::Declaration& declare) {
    declare.Answer("Refresh", &UI_CheckAvatarInfo::Refresh);
}

void UI_CheckAvatarInfo::FirstFrame() {
    OnClick("detailBtn", &UI_CheckAvatarInfo::OnPk);
    OnClick("friendBtn", &UI_CheckAvatarInfo::OnFriend);
    OnClick("blockBtn", &UI_CheckAvatarInfo::OnBlock);
}

void UI_CheckAvatarInfo::Refresh(const GCCheckAvatarParamNotify& info) {
    avatarID = info.avatarID;
    avatarName = info.avatarName;
    SetText("avatarName", fmt::format("{}  {}", PlainText(info.avatarName), LevelMark(info.avatarLv)));
    const std::pair<const char*, int> numbers[] = {{"battlePower", info.battlePower}, {"phyatt", info.phyatt},
                                                   {"phydef", info.phydef},           {"skiatt", info.skiatt},
                                                   {"skidef", info.skidef},           {"hp", info.hp}};
    for (const auto& [label, value] : numbers) SetText(label, std::to_string(value));
    for (const char* const button : {"friendBtn", "detailBtn", "blockBtn"}) Show(button, avatarID != Me().AvatarID);
    ShowGear(info);
    ModelManager::InitModelWithSuit(
        Find("Avatar"), SuitPack(info.avatarContentID, At(info.lSuitIDs, 0), At(info.lSuitIDs, 1), WingOf(info)));
}

void UI_CheckAvatarInfo::ShowGear(const GCCheckAvatarParamNotify& info) {
    std::size_t place = 0;
    for (const engine::Ref<engine::Node>& slot : Find("Grid_zhuangbei")->Children()) {
        const std::int64_t itemID = At(info.lEquips, place);
        const AContentBase* const item = FindItem(At(info.lEquipContents, place));
        ++place;
        if (item) {
            DrawItem(*slot, *item, {.frame = FrameOf(itemID, *item)});
        } else {
            ShowNoItem(*slot);
        }
        OnClick(Cell(*slot), &UI_CheckAvatarInfo::OnClickEquip, itemID);
    }
}

void UI_CheckAvatarInfo::OnPk() {
    AClientApis::PlayerKillRequest(avatarID);
    OnCloseUI();
}

void UI_CheckAvatarInfo::OnFriend() {
    if (avatarID == Me().AvatarID) return CommonTip("Itisyou");
    AClientApis::AddFriendRequest(FriendCell::EType::Friend, avatarID);
}

void UI_CheckAvatarInfo::OnBlock() {
    UI_SystemTip::CreateTip(TemplateLocalText::Format("friends_block_question", PlainName(avatarName)),
                            {*this, &UI_CheckAvatarInfo::Block});
}

void UI_CheckAvatarInfo::Block() { AClientApis::AddFriendRequest(FriendCell::EType::Black, avatarID); }

void UI_CheckAvatarInfo::OnClickEquip(std::int64_t itemID) {
    if (itemID > 0) AClientApis::CheckEquipRequest(avatarID, itemID);
}
