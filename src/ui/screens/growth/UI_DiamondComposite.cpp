#include "ui/screens/growth/UI_DiamondComposite.h"

#include <limits>

#include "data/Texts.h"
#include "ui/framework/Items.h"

namespace {

/// How many the bag would do for.
int Makeable(const ADiamondContent& gem) {
    const ACompositeData* const recipe = ACompositeLoader::Instance().OnGetDataByTargetItem(int(gem.m_iContentID));
    if (!recipe || recipe->neededItems.empty()) return 0;
    int most = std::numeric_limits<int>::max();
    for (const auto& [item, count] : recipe->neededItems) most = std::min(most, Held(item) / std::max(count, 1));
    return most;
}

std::string InBrackets(std::int64_t count) { return count > 0 ? fmt::format("({})", count) : ""; }

}  // namespace

void UI_DiamondComposite::Declare(engine::Declaration& declare) {
    declare.Answer("OnSetDiamondPaper", &UI_DiamondComposite::OnSetDiamondPaper);
}

void UI_DiamondComposite::FirstFrame() {
    UI_Composite::FirstFrame();
    InitDiamondList();
}

void UI_DiamondComposite::OnSetDiamondPaper(int paperID) {
    diamondPaperID = paperID;
    Refresh();
}

void UI_DiamondComposite::OnSelectDiamond(int gemID) {
    diamondID = gemID;
    Refresh();
}

const ACompositeData* UI_DiamondComposite::Recipe() const {
    const ACompositeLoader& recipes = ACompositeLoader::Instance();
    return diamondID > 0 ? recipes.OnGetDataByTargetItem(diamondID) : recipes.OnGetDataByEnterItem(diamondPaperID);
}

/// Once: its numbers stay as they were when the screen was opened.
void UI_DiamondComposite::InitDiamondList() {
    auto made = TemplateDiamond::Instance().GetAllDiamond();
    made.erase(made.begin(), made.upper_bound(1));
    FillList("Table", made,
             [this](const Cell& section, const auto& level) { ShowLevel(section, level.first, level.second); });
}

void UI_DiamondComposite::ShowLevel(const Cell& section, int level, const std::vector<const ADiamondContent*>& gems) {
    std::int64_t total = 0;
    auto gem = gems.begin();
    for (const Cell& row : section.Rows("Table_StonelistChina", gems.size())) {
        const ADiamondContent& data = **gem++;
        const int makeable = Makeable(data);
        total += makeable;
        row.SetText("Label", data.m_sName);
        row.SetSprite("Sprite", data.m_sIconName);
        row.SetText("Label_Count", InBrackets(makeable));
        OnClick(row, &UI_DiamondComposite::OnSelectDiamond, int(data.m_iContentID));
    }
    section.SetText("Label", TemplateLocalText::Format("leveldiamond", level));
    section.SetText("Label_Countall", InBrackets(total));
}
