// The outfits of an avatar: which it owns and wears, the pieces collected for each, and the stats drawn for it.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/Suits.h"
#include "model/AGameObj.h"
#include "model/CSBitFieldDynamic.h"

struct GCSuitListResult;
struct GCValidateSuitResult;

class ASuitComponent {
public:
    using Stats = std::vector<std::pair<std::string, int>>;

    explicit ASuitComponent(AGameObj& owner);

    // Of the weapon, the armour and the wing; 0 without one.

    int curSuitID1() const { return owner.GetIntParamValue(ParamNameDefs::CurSuit1); }
    int curSuitID2() const { return owner.GetIntParamValue(ParamNameDefs::CurSuit2); }
    int curSuitID3() const { return owner.GetIntParamValue(ParamNameDefs::CurSuit3); }
    const ASuitData* curSuit1() const { return SuitOf(curSuitID1()); }
    const ASuitData* curSuit2() const { return SuitOf(curSuitID2()); }
    const ASuitData* curSuit3() const { return SuitOf(curSuitID3()); }
    void Wear(int suitID1, int suitID2, int suitID3);

    bool TestSuitValid(int iSuitID) const { return suitData.Test(iSuitID); }
    void SetSuitValid(int iSuitID);
    /// Those that the server has told of, in order of arrival.
    const std::vector<int>& curSuits() const { return owned; }
    void OnReceiveSuitList(const GCSuitListResult& result);
    void OnValidated(const GCValidateSuitResult& result);

    const std::vector<int>& GetWidgets(int suitID) const;
    int GetValidatedWidgetNum(int suitID) const { return int(GetWidgets(suitID).size()); }
    int GetAddedHp(int suitID) const;
    /// From the text in which a server keeps them: suits with "|" between them, each with its pieces behind it.
    void ReadValidatedProcess(std::string_view text);

    /// The saved stats of a suit, or those drawn anew and not saved yet; nothing when it has none.
    const Stats* OnGetParamData(int suitID);
    const Stats* OnGetParamDataTemp(int suitID);
    void OnChangeSuitParamData(int suitID, Stats stats);
    void OnChangeSuitParamDataTemp(int suitID, Stats stats);
    void OnClearSuitParamData();
    void SaveDrawn(int suitID);

private:
    using StatsOfSuits = std::map<int, Stats>;

    static const ASuitData* SuitOf(int suitID);
    void AddSuit(int suitID);
    StatsOfSuits Parse(ParamName name) const;
    StatsOfSuits& Saved();
    StatsOfSuits& Drawn();

    AGameObj& owner;
    CSBitFieldDynamic suitData;
    std::vector<int> owned;
    std::map<int, std::vector<int>> widgets;  // by suit
    StatsOfSuits saved, drawn;
    bool isDrawnRead = false;
};
