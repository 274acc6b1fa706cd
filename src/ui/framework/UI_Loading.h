// Covers the change of scenes, with a tip to read.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Loading : public UI_Base {
public:
    /// Takes it away, if it is there.
    static void Close();

    void Created() override;
    void FirstFrame() override;

private:
    void Expire();
};
