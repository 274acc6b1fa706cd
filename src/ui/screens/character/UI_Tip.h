// What both tips share: sections below each other in the table "1Tips_add", as high as their texts, on a background
// that ends below the last one. It stands in the middle of the window.
#pragma once

#include <optional>

#include "ui/framework/Items.h"
#include "ui/framework/UI_Base.h"

class UI_Tip : public UI_Base {
protected:
    static std::string Text(const std::string& key);
    /// Of equipment in its colour; ordinary one has several grades of each.
    static std::string QualityOf(const AContentBase& item, EPropQuality quality);
    /// In the first label there; without a text it takes no room. Without a colour it keeps its own.
    void Write(std::string_view section, std::string text, std::optional<engine::Color> color = {}) const;
    void Fit() const;
};
