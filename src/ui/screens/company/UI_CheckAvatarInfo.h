// Another player, or the player himself, as everybody sees him: his strength, what he wears, and how he looks.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_CheckAvatarInfo : public UI_Base {
public:
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;
    /// Whoever opens the screen says in the same call whom it shows.
    void Refresh(const GCCheckAvatarParamNotify& info);

private:
    void ShowGear(const GCCheckAvatarParamNotify& info);
    void OnPk();
    void OnFriend();
    void OnBlock();
    void Block();
    void OnClickEquip(std::int64_t itemID);

    std::int64_t avatarID = 0;
    std::string avatarName;
};
