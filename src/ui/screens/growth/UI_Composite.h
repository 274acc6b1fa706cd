// What a recipe makes, what it takes, and the button that makes it.
#pragma once

#include "data/Recipes.h"
#include "ui/framework/UI_Base.h"

class UI_Composite : public UI_Base {
public:
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;

    /// Of what begins with that item, or else of what makes it. Whoever opens the screen says so in the same call.
    void OnSetDiamond(int contentID);

protected:
    /// An empty panel without one.
    virtual const ACompositeData* Recipe() const;
    void Refresh();

    std::size_t leastCells = 0;  // for what is needed; the rest of them is empty

private:
    void OnComposite();

    int diamondContentID = 0;
    int compositeID = 0;  // what the button makes
};
