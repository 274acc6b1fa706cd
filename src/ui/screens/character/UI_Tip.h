// What both tips share: sections below each other in the table "1Tips_add", as high as their texts, on a background
// that ends below the last one.
#pragma once

#include "ui/framework/Items.h"
#include "ui/framework/UI_Base.h"

class UI_Tip : public UI_Base {
protected:
    static std::string Text(const std::string& key);
    /// In the first label there.
    void Write(std::string_view section, std::string text, engine::Color color = {}) const;
    void Fit() const;
};
