// Recipes of gems, with a list of all that can be made of others.
#pragma once

#include "ui/screens/growth/UI_Composite.h"

struct ADiamondContent;

class UI_DiamondComposite : public UI_Composite {
public:
    UI_DiamondComposite() { leastCells = 4; }
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;

    /// Until the player chooses a gem. Whoever opens the screen says so in the same call.
    void OnSetDiamondPaper(int paperID);

private:
    const ACompositeData* Recipe() const override;
    void InitDiamondList();
    void ShowLevel(const Cell& section, int level, const std::vector<const ADiamondContent*>& gems);
    void OnSelectDiamond(int gemID);

    int diamondPaperID = 0, diamondID = 0;
};
